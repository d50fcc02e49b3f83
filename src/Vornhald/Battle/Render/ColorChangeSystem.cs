namespace Vornhald.Battle.Render;

/// <summary>
/// The night: enemies and things of the map are dark unless a light reaches them. Under a brighter sky only the common
/// crowd grows dim away from the hero, so that he and the loot are seen first.
/// </summary>
[None<Dead, Destroy>]
sealed class ColorChangeSystem : BattleSystem
{
    const float KeptOfOwnColor = 0.1f, DuskBegins = 5, DuskFalls = 12;
    static readonly Vector3 dusk = new(0.68f, 0.74f, 0.8f);

    readonly List<Entity> found = [];
    readonly List<Lamp> lamps = [];
    Query lights = null!;
    float dt;
    bool isNight;
    Vector2 hero;

    /// <summary>What is seen without any lamp.</summary>
    public float GlobalLightIntensity { get; set; }

    protected override void OnCreate()
    {
        lights = World.Query<Light, LocalToWorld>();
        GlobalLightIntensity = Services.Resources.NightLightIntensity;
    }

    protected override bool Begin()
    {
        isNight = Services.Resources.DefaultNight != Services.EnemySpawn.LiquorData.DayAlternatesWithNight
            || World.Has<InnerWorldLight>(Services.CenterControlComponent.GetPlayerEntity);
        hero = Services.CenterControlComponent.PlayerPosProp;
        if (!isNight)
            return true;
        dt = Clock.Delta;
        found.Clear();
        lamps.Clear();
        lights.Collect(found);
        foreach (Entity lamp in found)
            lamps.Add(new Lamp(World.Get<LocalToWorld>(lamp).Position + World.Get<Light>(lamp).Offset, World.Get<Light>(lamp)));
        return true;
    }

    protected override void Update() => Run(isNight ? nameof(Darken) : nameof(Dim));

    /// <summary>Elites and struck ones can always be seen.</summary>
    void Dim(ref SpriteColor color, in Enemy enemy, in LocalToWorld place)
    {
        if (enemy.Elite || color.WhiteProgressTimer > 0)
            return;
        float share = Math.Clamp((Vector2.Distance(place.Position, hero) - DuskBegins) / (DuskFalls - DuskBegins), 0, 1);
        color.Value *= new Vector4(Vector3.Lerp(Vector3.One, dusk, share), 1);
    }

    [Any<Enemy, MapItem>]
    void Darken(ref SpriteColor color, ref SpriteLightColor light, in LocalToWorld place)
    {
        if (color.WhiteProgressTimer > 0) // struck ones can always be seen
            return;
        bool isLit = Brightness(place.Position, out float brightness);
        light.LightColor = color.Value.AsVector3() * Math.Min(brightness, 1);
        ref float fade = ref isLit ? ref light.LightEffectFadeIn : ref light.LightEffectFadeOut;
        if (fade > 0)
        {
            fade -= dt;
            light.LightColor += (light.LastFrameColor - light.LightColor) * fade;
        }
        Vector3 shown = light.LightColor + (light.LastFrameColor - light.LightColor) * KeptOfOwnColor;
        color.Value = new Vector4(shown, color.Value.W);
    }

    bool Brightness(Vector2 place, out float brightness)
    {
        brightness = GlobalLightIntensity;
        bool isLit = false;
        foreach (Lamp lamp in lamps)
        {
            float distance = Vector2.DistanceSquared(lamp.Place, place), radius = lamp.Light.Radius;
            if (distance >= radius * radius)
                continue;
            float full = (1 - lamp.Light.FalloffIntensity) * radius;
            brightness += lamp.Light.Intensity * lamp.Light.Share * (distance <= full * full ? 1 : full * full / distance);
            isLit = true;
        }
        return isLit;
    }

    readonly record struct Lamp(Vector2 Place, Light Light);
}
