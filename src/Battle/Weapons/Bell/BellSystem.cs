using System.Text.Json.Serialization;
using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

public struct BellEquipment : IEquipment
{
    // The school of a mixed bell: where it goes along, and from which edge.
    [JsonIgnore] public float Column;
    [JsonIgnore] public bool Bot;
}

/// <summary>A fish.</summary>
public struct BellLogic : IEquipmentLogic
{
    /// <summary>The step that comes next. Each colour counts its own way.</summary>
    public int State;
    /// <summary>Seconds after which a red fish has arrived, and a mixed one leaves its school.</summary>
    public float Time;
    /// <summary>Radians that a green or mixed fish has turned.</summary>
    public float Angle;
    /// <summary>The column in which a green fish turns.</summary>
    public float Column;
    /// <summary>Whether it goes round to the left, for one who looks along its way.</summary>
    public bool Left;
    /// <summary>Whether it turns to a boss. Those of a green bell whirl before that, and most of a blue one's carry the hero.</summary>
    public bool Hunts;
}

/// <summary>
/// Mixed: A is how far fish stray from the way of their school, B the seconds until the next one leaves it, C the size of
/// those that follow. Green: A is how far above and below the hero fish come, for each size of theirs. Purple: A is the size of
/// the circle in which nothing is heard but water.
/// </summary>
public sealed class BellVariable : WeaponLogicVariable<BellEquipment>;

/// <summary>Calls fish, which swim across the view from its edges.</summary>
sealed partial class BellSystem : WeaponSystem<BellEquipment, BellLogic>
{
    protected override string[] PassOrder =>
    [
        nameof(SpawnMixed), nameof(Leave), nameof(SpawnGreen), nameof(Whirl), nameof(SpawnPurple), nameof(Surround),
        nameof(SpawnBlue), nameof(Spawn), nameof(Strike), nameof(Hunt),
    ];

    const float RiseShare = 0.25f, DiveShare = 0.75f, StrikeTime = 0.1f, HuntTurn = 5;

    /// <summary>Sends fish in turn from above and below, evenly across the view. Red ones can't be touched before they strike.</summary>
    [All<BellEquipment>, Any<BasicEquipment, Gold, Red>]
    void Spawn(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots)
    {
        bool isRed = j.Has<Red>(j.Self);
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            bool isBelow = shot.CurrentCount % 2 != 0;
            int row = isBelow ? shot.MaxCount / 2 : (shot.MaxCount + 1) / 2;
            float x = HeroPlace.X + WeaponSystemUtility.FromMiddle(shot.CurrentCount / 2, row) * View.X / (row + 1);
            if (isRed)
                SpawnRed(j, weapon, shot, x, isBelow);
            else
                Swim(j, weapon, shot, AtEdge(x, isBelow), isBelow ? Vector2.UnitY : -Vector2.UnitY, new BellLogic { Hunts = true });
        }
    }

    Vector2 AtEdge(float x, bool isBelow) => new(x, HeroPlace.Y + (isBelow ? -View.Y : View.Y) / 2);

    Entity Swim(Job j, in EquipmentData weapon, in GenerateJob shot, Vector2 from, Vector2 way, in BellLogic logic)
    {
        Entity fish = SpawnBullet(j, weapon, shot with { CurrentPos = default }, from, logic);
        j.Put(fish, new DirectionData { Value = way });
        j.Put(fish, new SpeedData { BasicValue = weapon.BulletSpeed.Value });
        j.Add<SyncRotation>(fish);
        Announce(j, fish, shot);
        return fish;
    }

    void SpawnRed(Job j, in EquipmentData weapon, in GenerateJob shot, float x, bool isBelow)
    {
        EquipmentData data = weapon;
        data.BulletDuration = View.Y / 2 / weapon.BulletSpeed.Value; // as far as the hero's height
        Vector2 from = AtEdge(x, isBelow);
        Particles.Create(j, new CreateParticleEvent(BellScrapSpindrift) { Position = new Vector3(from, 0), Scale = new Vector3(weapon.BulletSize.Value) });
        Entity fish = Swim(j, data, shot, from, isBelow ? Vector2.UnitY : -Vector2.UnitY, new BellLogic { Time = data.BulletDuration.Value });
        j.Set(fish, new ColliderShape2D());
    }

    /// <summary>Lets a fish rise, swim on below the surface, and strike where it comes up.</summary>
    [All<Red>]
    void Strike(Job j, ref BellLogic fish, ref SpriteSheetParticleData look, ref SpeedData speed, ref ColliderShape2D shape,
        in EquipmentLogicData bullet, in EquipmentData data, in LocalToWorld place)
    {
        if (fish.State == 0 && bullet.Timer >= RiseShare * fish.Time)
            (fish.State, look) = (1, Lasting(BellScrapLoop));
        if (fish.State == 1 && bullet.Timer >= DiveShare * fish.Time)
            (fish.State, look) = (2, Lasting(BellScrapFishDown));
        if (fish.State != 2 || bullet.Timer < fish.Time - StrikeTime)
            return;
        fish.State = 3;
        speed = default;
        shape = data.ColliderShape2D;
        Particles.Create(j, new CreateParticleEvent(BellScrapImpart)
        {
            Position = new Vector3(place.Position, 0), Scale = new Vector3(data.BulletSize.Value),
        });
    }

    /// <summary>
    /// Brings fish to a boss within reach, and back to him as long as they last. They come from the edges of the view, wherever he is, and each
    /// bite would push him out of the way of the next: alone he would hardly be hurt.
    /// </summary>
    void Hunt(in BellLogic fish, ref DirectionData direction, ref EquipmentData data, in LocalToWorld place)
    {
        if (!fish.Hunts)
            return;
        Vector2 to = default;
        float least = WeaponSystemUtility.Sight;
        foreach (Vector2 boss in Units.Foremost)
        {
            if (Vector2.Distance(boss, place.Position) is var away && away < least)
                (to, least) = (boss - place.Position, away);
        }
        if (to == default)
            return;
        float turn = HuntTurn * Dt;
        direction.Value = direction.Value.Rotate(Math.Clamp(EcsMath.SignedAngle(direction.Value, to), -turn, turn));
        data.RepulseForce = 0;
    }
}
