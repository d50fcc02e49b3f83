namespace Vornhald.Battle.Buffs;

/// <summary>Lets the hero disappear when he is hit, and his enemies go for a decoy.</summary>
public struct Hiding : IHeroBuff
{
    public Vector4 ReplaceColor;
    public float moveAdditionPersent;
    public float hidingTime;
    public bool hasShockWave;
    /// <summary>The size of the shock wave at the end.</summary>
    public float waveScale;
    /// <summary>Seconds for which the decoy lasts.</summary>
    public float splitEntityTime;
    /// <summary>The place of the puff in which he leaves the decoy.</summary>
    public Vector3 hidingEffectOffset;
    public Trail Trail;
    public float alpha;
    public float ColdTime;

    // These change while it lasts.
    public float Timer;
    [GoesOn] public float CodeTimer;

    public Entity Creator { get; set; }
    [Keep] public float Time { get; set; }
}

/// <summary>Nobody sees the hero.</summary>
public struct HidingState
{
    /// <summary>How much faster he is.</summary>
    public float Haste;
}

/// <summary>The decoy that enemies go for.</summary>
public struct UpdateSubstitutePosition;

sealed class HidingBuffSystem : BuffSystem<Hiding>
{
    const float Behind = 1;

    [None<HidingState, Dead>]
    void Hide(Job j, ref Hiding buff, ref SpeedData speed, ref SpriteColor color, in Buf<DamageEvent> hits, in SpriteUv sprite, in SpritePivot pivot,
        in LocalToWorld place)
    {
        buff.CodeTimer = Math.Max(0, buff.CodeTimer - Dt);
        if (hits.Count == 0 || buff.CodeTimer > 0 || j.Has<LockHp>(j.Self)) // what can't hurt him is no reason
            return;
        (buff.CodeTimer, buff.Timer) = (buff.ColdTime, 0);
        speed.FixValue.Ratio += buff.moveAdditionPersent;
        Entity decoy = j.Spawn();
        j.Add<UpdateSubstitutePosition>(decoy);
        j.Put(decoy, new Translation(place.Position, place.Z + Behind));
        j.Put(decoy, LocalToWorld.At(place.Position, 1));
        j.Put(decoy, sprite);
        j.Put(decoy, pivot);
        j.Put(decoy, new SpriteColor(buff.ReplaceColor));
        j.Add<SpriteMatrix>(decoy);
        j.Put(decoy, new SelfDestroy(buff.splitEntityTime));
        Events.Raise(j, new OnCreateSubstituteEvent(buff.splitEntityTime, place.Position, buff.hidingEffectOffset));
        j.Put(j.Self, buff.Trail with { Time = buff.hidingTime });
        color.BasicColor.W = buff.alpha;
        j.Put(j.Self, new HidingState { Haste = buff.moveAdditionPersent });
    }

    [None<Dead, Destroy>]
    void Appear(Job j, ref Hiding buff, in HidingState state, ref SpeedData speed, ref SpriteColor color)
    {
        if ((buff.Timer += Dt) <= buff.hidingTime)
            return;
        Show(j, state, ref speed, ref color);
        if (buff.hasShockWave && j.TryGet(j.Self, out ShockWave wave))
            Events.Raise(j, new OnCreateShockWaveEvent(wave, buff.waveScale));
    }

    /// <summary>Shows a hero who can't hide any more.</summary>
    [None<Hiding, Dead, Destroy>]
    void Stop(Job j, in HidingState state, ref SpeedData speed, ref SpriteColor color) => Show(j, state, ref speed, ref color);

    static void Show(Job j, in HidingState state, ref SpeedData speed, ref SpriteColor color)
    {
        speed.FixValue.Ratio -= state.Haste;
        color.BasicColor.W = 1;
        j.Remove<HidingState>(j.Self);
    }
}

/// <summary>Leads enemies to the decoy as long as there is one.</summary>
sealed class UpdateSubstitutePositionSystem : BattleSystem
{
    Query decoys = null!;

    protected override void OnCreate() => decoys = World.Query<UpdateSubstitutePosition>(typeof(Destroy));

    protected override void Update()
    {
        ICenterControlComponent center = Services.CenterControlComponent;
        Entity decoy = decoys.First();
        center.IsSubstituteProp = World.TryGet(decoy, out Translation place);
        if (center.IsSubstituteProp)
            center.SubstitutePositionProp = place.XY;
    }
}
