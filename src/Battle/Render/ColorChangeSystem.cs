namespace Vornhald.Battle.Render;

/// <summary>
/// The night: enemies and things of the map are dark unless a light reaches them. Under a brighter sky the hero's lantern
/// shows the common crowd, and beyond it there are shapes with shining eyes: so he, danger and loot are seen first.
/// </summary>
[None<Dead, Destroy>]
sealed class ColorChangeSystem : BattleSystem
{
    const float KeptOfOwnColor = 0.1f, DuskBegins = 4.8f, DuskFalls = 8, Flatness = 1.25f, Hushed = 0.75f, BelowLamp = 0.35f, Notable = 0.85f,
        ShadeOfThings = 0.2f;
    /// <summary>The width of a window of 21:9, beside which the field (16:9) is 1.</summary>
    const float WidestWindow = 21 / 16f;
    static readonly Vector3 gleam = new(0.5f, 0.6f, 0.68f), nightGleam = new(0.68f, 0.81f, 0.92f);

    /// <summary>About so many of the gems that fly to the hero are seen, for all of them: thousands round him would outshine everything.</summary>
    const int SeenInFlight = 80;
    /// <summary>Marks particles that hurt the hero wherever he stands.</summary>
    static readonly bool[] isHostile = [.. Enumerable.Range(0, (int)Enum.GetValues<SpriteSheetParticleValue>().Max() + 1)
        .Select(static id => ((SpriteSheetParticleValue)id).ToString())
        .Select(static name => name is "HostileWave" or "Suction" or "Draught" or "AFire" or "MonsterWarning" or "ExplodeWarningRing"
        || name.StartsWith("Flamethrower", StringComparison.Ordinal) || name.StartsWith("BeaconRay", StringComparison.Ordinal))];

    readonly List<Entity> found = [];
    readonly List<Lamp> lamps = [];
    Query lights = null!;
    float dt;
    bool isNight, isInnerWorld;
    int flying, flewBefore;
    Vector2 hero;

    /// <summary>How much is seen without any lamp.</summary>
    public float GlobalLightIntensity { get; set; }

    /// <summary>How much more light the sky gives than in other nights.</summary>
    internal float Moonlight => Math.Clamp(GlobalLightIntensity - Services.Resources.NightLightIntensity, 0, 1);

    protected override void OnCreate()
    {
        lights = World.Query<Light, LocalToWorld>();
        GlobalLightIntensity = Services.Resources.NightLightIntensity;
    }

    protected override bool Begin()
    {
        isInnerWorld = World.Has<InnerWorldLight>(Services.CenterControlComponent.GetPlayerEntity);
        isNight = isInnerWorld || Services.Resources.DefaultNight != Services.EnemySpawn.LiquorData.DayAlternatesWithNight;
        hero = Services.CenterControlComponent.PlayerPosProp;
        dt = Clock.Delta;
        (flewBefore, flying) = (flying, 0);
        found.Clear();
        lamps.Clear();
        lights.Collect(found);
        Vector2 window = Services.CameraControl.Field / 2 * new Vector2(WidestWindow, 1);
        foreach (Entity entity in found)
        {
            var lamp = new Lamp(World.Get<LocalToWorld>(entity).Position + World.Get<Light>(entity).Offset, World.Get<Light>(entity));
            Vector2 beyond = Vector2.Abs(lamp.Place - Services.CenterControlComponent.Position) - window;
            if (Math.Max(beyond.X, beyond.Y) < lamp.Light.Radius)
                lamps.Add(lamp); // each creature asks each of them
        }
        return true;
    }

    protected override void Update()
    {
        Run(isNight ? nameof(Darken) : nameof(DimScenery));
        if (isNight)
            Run(nameof(KeepNotable));
        if (isNight && !isInnerWorld)
            Run(nameof(KeepThings));
        Run(nameof(Shade));
        Run(nameof(ShowAsThing));
        Run(nameof(DimGems));
        Run(nameof(HushFarDanger));
    }

    /// <summary>
    /// Shades a creature. Of the crowd one sees shapes and eyes. Elites, bosses and whoever strikes from afar or under red can always be seen.
    /// </summary>
    [None<Boss, SmallBoss, KeepDistanceWithPlayer>]
    void Shade(ref SpriteColor color, in Enemy enemy, in LocalToWorld place)
    {
        color.Shade = enemy.Elite || enemy.Announced ? 0 : ShadeAt(place.Position) * (1 - Moonlight);
        if (color.Shade > 0)
            color.Shade *= LampShade(place.Position);
    }

    /// <summary>Shows whoever lies in wait as a thing that somebody left there. A black shape with neither eyes nor legs is none.</summary>
    void ShowAsThing(ref SpriteColor color, in ProximityEffect ambush)
    {
        if (ambush.Stage <= AmbushStage.Waiting)
            color.Shade *= ShadeOfThings;
    }

    /// <summary>Keeps whoever is dangerous visible in dark places, too.</summary>
    void KeepNotable(Job j, ref SpriteColor color, in Enemy enemy)
    {
        if (enemy.Elite || enemy.Announced || j.Has<Boss>(j.Self) || j.Has<SmallBoss>(j.Self) || j.Has<KeepDistanceWithPlayer>(j.Self))
            color.Value = Vector4.Max(color.Value, color.BasicColor * new Vector4(new Vector3(Notable), 0));
    }

    /// <summary>Keeps benches and barrels bright enough that nobody takes them for the crowd, or looks for it in black mud.</summary>
    [All<MapItem>]
    void KeepThings(ref SpriteColor color) => color.Value = Vector4.Max(color.Value, color.BasicColor * new Vector4(nightGleam, 0));

    /// <summary>The light of street lamps that falls on whoever passes below them.</summary>
    float LampShade(Vector2 place)
    {
        float least = 1;
        foreach (Lamp lamp in lamps)
            least = Math.Min(least, Vector2.DistanceSquared(lamp.Place, place) * lamp.Narrowness);
        return BelowLamp + (1 - BelowLamp) * least;
    }

    /// <summary>Dims gems, which only gleam from afar.</summary>
    [All<Exp>]
    void DimGems(Job j, ref SpriteColor color, in LocalToWorld place, in Props pickup)
    {
        Dim(ref color, place);
        if (pickup.Pick && Interlocked.Increment(ref flying) > 0 && j.Self.Index % Math.Max(1, flewBefore / SeenInFlight) != 0)
            color.Value.W = 0;
    }

    /// <summary>Makes what lies on the ground as bright as it, or there would be dark spots on which nobody sees the crowd.</summary>
    [All<MapItem>, None<Light, Props>]
    void DimScenery(ref SpriteColor color, in SpriteUv picture, in LocalToWorld place)
    {
        if (picture.LayerOrder == 0)
            Dim(ref color, place);
    }

    void Dim(ref SpriteColor color, in LocalToWorld place) =>
        color.Value *= new Vector4(Vector3.Lerp(Vector3.One, gleam, ShadeAt(place.Position)), 1);

    /// <summary>Dims danger that is far away: only what can reach the hero has to shout.</summary>
    void HushFarDanger(ref SpriteColor color, in SpriteSheetParticleData particle, in LocalToWorld place)
    {
        if ((uint)particle.Id < isHostile.Length && isHostile[particle.Id])
            color.Value.W *= 1 - Hushed * ShadeAt(place.Position);
    }

    /// <summary>The light lies on the ground as an ellipse, like the rings that are drawn there.</summary>
    float ShadeAt(Vector2 place)
    {
        float distance = ((place - hero) * new Vector2(1, Flatness)).Length();
        return Math.Clamp((distance - DuskBegins) / (DuskFalls - DuskBegins), 0, 1);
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

    readonly record struct Lamp(Vector2 Place, Light Light)
    {
        public readonly float Narrowness = 1 / Math.Max(Light.Radius * Light.Radius, 0.01f);
    }
}
