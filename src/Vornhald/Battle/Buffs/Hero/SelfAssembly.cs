/*
 * Breaks the hero into five parts and restores him once he has gathered them. FallApart stops the
 * weapons, sets his hit points, swaps SelfAssembly for SelfAssemblyState and scatters the parts.
 * PickUp counts each claimed part in found and hangs it on him; the fifth calls Rise, which turns
 * weapons and speed back and removes the state. Vanish then destroys the attached parts.
 */
namespace Vornhald.Battle.Buffs;

/// <summary>The hero falls apart instead of dying, once, and puts himself together again.</summary>
public struct SelfAssembly : IBuffData
{
    /// <summary>Hit points he has then.</summary>
    public float LockValue;
    public float AssemblyDistance;
    public float AddSpeedRatio;
    public int AnimId;
    public float WaveRadius;
    public float DizzinessTime;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class SelfAssemblyVariable : BuffVariable<SelfAssembly>
{
    protected override SelfAssembly Add(SelfAssembly present, SelfAssembly added) =>
        base.Add(present, added) with { Time = MathUtility.Infinity };
}

/// <summary>A part of the hero, to be picked up.</summary>
public struct AssemblyPart;

sealed class SelfAssemblyBuffSystem : BuffSystem<SelfAssembly>
{
    const float WaveDistance = 10, ShieldTime = 1, PartSize = 1.5f, Healing = 10, InFront = 0.01f;
    static readonly SpriteSheetParticleValue[] looks =
    [
        SpriteSheetParticleValue.AssemblyPartBody, SpriteSheetParticleValue.AssemblyPartArmLeft, SpriteSheetParticleValue.AssemblyPartArmRight,
        SpriteSheetParticleValue.AssemblyPartLegLeft, SpriteSheetParticleValue.AssemblyPartLegRight,
    ];

    WeaponControl weapons = null!;
    /// <summary>
    /// Parts picked up since he fell apart. FallApart resets it, and PickUp runs on a single thread
    /// because it raises this shared count.
    /// </summary>
    int found;

    protected override void OnCreate() => weapons = Battle.Get<WeaponControl>();

    [All<SelfAssemblyState>]
    void FallApart(Job j, in SelfAssembly buff, ref HPData hp, ref SpeedData speed, ref Buf<DamageEvent> hits, in LocalToWorld place)
    {
        found = 0;
        weapons.EnableGenerateJob = false;
        // Damage already waiting is dropped, so it can't be taken from the hit points set next;
        // LockHp covers the second after that.
        hits.Clear();
        hp.Hp.CurrentValue = buff.LockValue;
        speed.FixValue.Ratio += buff.AddSpeedRatio;
        j.PlayAnimation(j.Self, buff.AnimId);
        j.Put(j.Self, new LockHp { Time = ShieldTime });
        // Keeps the buff's numbers, since SelfAssembly itself is removed below and Rise still
        // needs the speed ratio.
        j.Put(j.Self, new SelfAssemblyState
        {
            AssemblyDistance = buff.AssemblyDistance, AnimId = buff.AnimId, LockValue = buff.LockValue, AddSpeedRatio = buff.AddSpeedRatio,
            WaveRadius = buff.WaveRadius, DizzinessTime = buff.DizzinessTime,
        });
        j.Remove<SelfAssembly>(j.Self);
        ShockWaveLogic.Release(j, Particles, place, buff.WaveRadius, WaveDistance);
        foreach (ref readonly QuadrantData unit in Units.Near(place.Position, buff.WaveRadius))
        {
            if (j.Has<Enemy>(unit.Entity))
                Give(j, unit.Entity, new Dizziness { Creator = j.Self, Time = buff.DizzinessTime });
        }
        Rng random = j.Rng();
        foreach (SpriteSheetParticleValue look in looks)
        {
            // Both ends of the distance range are equal, so only the angle varies and the parts
            // lie on a circle around him.
            Vector2 at = FindPlace(ref random, place.Position, new Vector2(buff.AssemblyDistance), new Vector2(0, 360));
            Particles.CreatePickup(j, (int)look, at, new AssemblyPart(), picked: false, PartSize);
        }
    }

    [All<AssemblyPart, ClaimPropsState>, SingleThread]
    void PickUp(Job j, ref Translation place, ref Rotation rotation)
    {
        if (!j.TryGet(Hero, out SelfAssemblyState state))
            return;
        j.Append(Hero, new RestoreHpEvent(Healing));
        // There are five looks, so the fifth part completes him; by then 5 x 10 hit points have
        // been asked for.
        if (++found == looks.Length)
            Rise(j, state);
        place = new Translation(0, 0, InFront);
        rotation.Angle = j.Rng().NextFloat(MathF.Tau);
        j.Put(j.Self, new Parent(Hero));
        j.Add<IgnoreZ>(j.Self);
        j.Remove<Props>(j.Self);
        // Without this the part would match again on the next tick and be counted twice.
        j.Remove<ClaimPropsState>(j.Self);
    }

    /// <summary>He is whole again, and may fall apart once more.</summary>
    void Rise(Job j, SelfAssemblyState state)
    {
        weapons.EnableGenerateJob = true;
        j.Put(Hero, state.Again);
        if (j.TryGet(Hero, out SpeedData speed))
        {
            // Takes off just what FallApart added, so other changes made meanwhile stay: 1 + 0.5 -
            // 0.5 is 1 again. It works on a copy, which Set writes back.
            speed.FixValue.Ratio -= state.AddSpeedRatio;
            j.Set(Hero, speed);
        }
        j.Remove<SelfAssemblyState>(Hero);
    }

    [All<AssemblyPart>, None<Destroy>]
    void Vanish(Job j, in Parent _)
    {
        // Collected parts stay on the hero until Rise has removed the state.
        if (!j.Has<SelfAssemblyState>(Hero))
            j.Add<Destroy>(j.Self);
    }
}
