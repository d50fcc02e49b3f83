namespace Vornhald.Battle.Render;

/// <summary>
/// The bars over wounded units: made at half of the hit points, or at once for who asks, and gone with their unit.
/// </summary>
sealed class HpBarSystem : BattleSystem
{
    const float ShownUpTo = 0.5f, Above = 0.15f, InFront = -16, FillInFront = -0.01f;

    EntityTemplate bars, fills;

    protected override void OnCreate()
    {
        Entity bar = World.Create(new HpBarData(), new Translation(), new NonUniformScale(1), new LocalToWorld(),
            new SpriteUv(), SpriteColor.White, new SpriteMatrix(), SpritePivot.Center);
        bars = World.MakeTemplate(bar);
        Entity fill = World.Create(new HpBarFillData(), new Translation(), new NonUniformScale(1), new LocalToWorld(), new Parent(),
            new SpriteUv(), SpriteColor.White, new SpriteMatrix(), new SpritePivot(0, 0.5f));
        fills = World.MakeTemplate(fill);
    }

    [None<LinkHpBar, Dead, Destroy>]
    void CreateWanted(Job j, in NeedHpBar wish) =>
        Create(j, wish.HeadPos, wish.Scale, wish.AlwaysExist, wish.HpBarSpriteUvScaleData, wish.HpBarFillSpriteUvScaleData);

    [None<LinkHpBar, Dead, Destroy, Boss, NeedHpBar>]
    void CreateForWounded(Job j, in HPData hp, in BoneData bones)
    {
        if (hp.Hp.CurrentValue > 0 && hp.Hp.FillAmount <= ShownUpTo)
            Create(j, bones.HeadPos, 1, false, Battle.Pictures.EnemyHpBar, Battle.Pictures.EnemyHpBarFill);
    }

    void Create(Job j, Vector3 head, float scale, bool always, in SpriteUvScaleData bar, in SpriteUvScaleData fill)
    {
        Entity frame = j.Spawn(bars), inside = j.Spawn(fills);
        j.Put(j.Self, new LinkHpBar { Entity = frame, AlwaysExist = always });
        j.Set(frame, new HpBarData { UnitEntity = j.Self, HeadPos = head });
        j.Set(frame, new SpriteUv(bar));
        j.Set(frame, new NonUniformScale(scale));
        if (j.TryGet(j.Self, out LocalToWorld unit) && j.TryGet(j.Self, out SpriteTransform sprite))
            j.Set(frame, Over(unit, sprite, head));
        j.Set(inside, new HpBarFillData { UnitEntity = j.Self });
        j.Set(inside, new SpriteUv(fill));
        j.Set(inside, new Parent(frame));
        j.Set(inside, new NonUniformScale(ShareOf(j, j.Self), 1));
        j.Set(inside, new Translation(-0.5f * fill.Scale.X, 0, FillInFront));
    }

    void RemoveFromHealed(Job j, in HPData hp, in LinkHpBar bar)
    {
        if (bar.AlwaysExist || !(hp.Hp.FillAmount > ShownUpTo))
            return;
        j.Remove<LinkHpBar>(j.Self);
        Kill(j, bar.Entity);
    }

    void Kill(Job j, Entity bar)
    {
        foreach (Entity child in World.Hierarchy.Of(bar))
            j.Kill(child);
        j.Kill(bar);
    }

    void Follow(Job j, ref Translation place, in HpBarData bar)
    {
        if (j.TryGet(bar.UnitEntity, out LocalToWorld unit) && j.TryGet(bar.UnitEntity, out SpriteTransform sprite))
            place = Over(unit, sprite, bar.HeadPos);
    }

    static Translation Over(in LocalToWorld unit, in SpriteTransform sprite, Vector3 head)
    {
        head *= sprite.Scale;
        return new Translation(unit.Position + head.AsVector2() + new Vector2(0, Above), unit.Z + head.Z + InFront);
    }

    void Fill(Job j, ref NonUniformScale scale, in HpBarFillData fill) => scale.X = ShareOf(j, fill.UnitEntity);

    static float ShareOf(Job j, Entity unit) =>
        j.TryGet(unit, out HPData hp) && hp.Hp.FillAmount is var share && !float.IsNaN(share) ? Math.Clamp(share, 0, 1) : 1;

    void RemoveWithUnit(Job j, in HpBarData bar)
    {
        if (j.Has<Dead>(bar.UnitEntity) || !j.Has<Translation>(bar.UnitEntity))
            Kill(j, j.Self);
    }

    [All<LockHp>, None<LockHpInitState, Enemy>]
    void ShowLock(Job j, in LinkHpBar bar)
    {
        Entity sign = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.InvincibleBloodSlider)
        {
            Position = new Vector3(0.05f, 0, 2 * FillInFront), Parent = bar.Entity, IgnoreZ = true,
        });
        j.Put(j.Self, new LockHpInitState { EffectEntity = sign });
    }

    [None<LockHp>]
    void HideLock(Job j, in LockHpInitState sign)
    {
        j.Remove<LockHpInitState>(j.Self);
        j.Add<Destroy>(sign.EffectEntity);
    }
}
