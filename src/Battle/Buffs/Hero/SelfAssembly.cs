namespace Vornhald.Battle.Buffs;

/// <summary>The hero falls apart instead of dying, and puts himself together again. Who falls before he is whole is gone.</summary>
public struct SelfAssembly : IBuffData
{
    /// <summary>Hit points he has then.</summary>
    public float LockValue;
    public float AssemblyDistance;
    public float AddSpeedRatio;
    public int AnimId;
    [Sum] public float WaveRadius;
    [Sum] public float DizzinessTime;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    /// <summary>Lets a hero without hit points fall apart, or die.</summary>
    internal static void FallOrDie(Job j, Entity killer = default)
    {
        if (j.Has<SelfAssembly>(j.Self))
            j.Put(j.Self, new SelfAssemblyState());
        else
            j.Put(j.Self, new Dead { Killer = killer });
    }
}

public sealed class SelfAssemblyVariable : BuffVariable<SelfAssembly>
{
    protected override SelfAssembly Add(SelfAssembly present, SelfAssembly added) =>
        base.Add(present, added) with { Time = MathUtility.Infinity };
}

/// <summary>A part of the hero, to be picked up.</summary>
public struct AssemblyPart;

/// <summary>Shows him the way to it.</summary>
public struct AssemblyLine { public Entity Part; }

sealed class SelfAssemblyBuffSystem : BuffSystem<SelfAssembly>
{
    const float ShieldTime = 1, Healing = 10, InFront = 0.01f, LineWidth = 0.15f;

    /// <summary>Whoever went home in pieces falls apart once more when he is back, but for what he had gathered.</summary>
    void FallApart(Job j, in SelfAssembly buff, in SelfAssemblyState state, ref HPData hp, ref SpeedData speed, ref Buf<DamageEvent> hits)
    {
        hits.Clear();
        if (state.Found == 0)
            hp.Hp.CurrentValue = buff.LockValue;
        speed.FixValue.Ratio += buff.AddSpeedRatio;
        j.PlayAnimation(j.Self, buff.AnimId);
        j.Put(j.Self, new LockHp { Time = ShieldTime });
        j.Put(j.Self, new SelfAssemblyState
        {
            Found = state.Found, AssemblyDistance = buff.AssemblyDistance, AnimId = buff.AnimId, LockValue = buff.LockValue,
            AddSpeedRatio = buff.AddSpeedRatio, WaveRadius = buff.WaveRadius, DizzinessTime = buff.DizzinessTime,
        });
        j.Remove<SelfAssembly>(j.Self);
        j.Remove<Imprison>(j.Self); // or nobody could gather him
        j.Remove<StillState>(j.Self);
        Events.Raise(j, new OnCreateAssemblyPartEvent(state.Found, buff.AssemblyDistance, buff.WaveRadius, buff.DizzinessTime));
    }

    [All<AssemblyPart, ClaimPropsState>, SingleThread]
    void PickUp(Job j, ref Translation place, ref Rotation rotation)
    {
        if (!j.Has<SelfAssemblyState>(Hero))
            return;
        ref SelfAssemblyState state = ref World.Get<SelfAssemblyState>(Hero);
        j.Append(Hero, new RestoreHpEvent(Healing));
        if (++state.Found == OnCreateAssemblyPartEvent.Parts)
            Rise(j, state);
        place = new Translation(0, 0, InFront);
        rotation.Angle = j.Rng().NextFloat(MathF.Tau);
        j.Put(j.Self, new Parent(Hero));
        j.Add<IgnoreZ>(j.Self);
        j.Remove<Props>(j.Self);
        j.Remove<ClaimPropsState>(j.Self);
    }

    /// <summary>Makes him whole again. He may fall apart once more.</summary>
    void Rise(Job j, SelfAssemblyState state)
    {
        Events.Raise(j, new OnRebornEvent());
        j.Put(Hero, state.Again);
        World.Get<SpeedData>(Hero).FixValue.Ratio -= state.AddSpeedRatio;
        j.Remove<SelfAssemblyState>(Hero);
    }

    [None<Destroy>]
    void PointTo(Job j, in AssemblyLine line, ref Translation place, ref Rotation rotation, ref NonUniformScale scale)
    {
        if (j.Has<Props>(line.Part) && j.TryGet(line.Part, out LocalToWorld part))
            Bolt.Span(HeroPos, part.Position, LineWidth, ref place, ref rotation, ref scale);
        else
            j.Add<Destroy>(j.Self);
    }
}
