using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

// Evolved ones call down thunder besides. The ring of some colours hurts by itself.
sealed partial class ArcGeneratorSystem
{
    const float OrbAttack = 4, StrikeSize = 1.3f, StrikeTime = 0.2f, GridWidth = 29.9f;
    static readonly ColliderShape2D disc = ColliderShape2D.Circle(1);

    Quadrants quadrants = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        quadrants = Battle.Get<Quadrants>();
    }

    static SpriteSheetParticleValue ThunderOf(WeaponEvoType color) => color switch
    {
        WeaponEvoType.Gold => ArcGeneratorConductorThunder,
        WeaponEvoType.Red => ArcGeneratorRepulsionThunder,
        WeaponEvoType.Green => ArcGeneratorGridThunder,
        WeaponEvoType.Purple => ArcGeneratorFogThunder,
        WeaponEvoType.Blue => ArcGeneratorPlasmaTrackThunder,
        _ => ArcGeneratorPlasmaCloudThunder,
    };

    /// <summary>
    /// Shows the grid all over the view: the town is connected, and stays so. The current comes up once and softly, as flashes hurt
    /// some eyes, and what is left of it lies faintly below everybody.
    /// </summary>
    void ShowGrid(Job j)
    {
        for (int i = -2; i <= 2; i++) // side by side they fill a wide window, too
            Particles.Create(j, new CreateParticleEvent(TownGrid)
            {
                Position = new Vector3(i * GridWidth, 0, 0), Scale = new Vector3(1, View.Y / View.X, 1),
                Parent = Hero, IgnoreZ = true, LifeTime = MathUtility.Infinity,
            });
    }

    /// <summary>A purple field around the hero, or a blue orb: shots that never end.</summary>
    Entity SpawnField(Job j, in EquipmentData weapon)
    {
        var shot = new GenerateJob(1) { CurrentPos = weapon.EmissionPosOffset };
        Entity field = SpawnBullet(j, FieldOf(j, weapon), shot, default, new ArcGeneratorLogic(), parent: j.Self);
        j.Put(field, new Penetrate { Count = -1, Creator = j.Self, Time = MathUtility.Infinity });
        j.Add<IgnoreZ>(field);
        Announce(j, field, shot);
        return field;
    }

    static EquipmentData FieldOf(Job j, in EquipmentData weapon)
    {
        EquipmentData data = weapon;
        data.ParticleParam = weapon.SubstituteParticleParam;
        data.BulletDuration = MathUtility.Infinity;
        data.ColliderShape2D = disc;
        if (j.Has<Blue>(j.Self))
            data.Atk.BasicValue *= OrbAttack;
        return data;
    }

    /// <summary>
    /// Rings grow with the reach of the weapon, and what hurts by itself is as strong as the weapon is now, and keeps what a beam
    /// that it has crossed gave it. The orb goes round as the hero walks, the way he walks.
    /// </summary>
    void Move(Job j, ref ArcGeneratorInitState state, in EquipmentData weapon)
    {
        j.TryGet(state.RingEffectEntity, out AmplificationBarrierBuff grown);
        if (j.Has<ArcGeneratorLogic>(state.RingEffectEntity))
        {
            EquipmentData field = FieldOf(j, weapon);
            field.Atk.More(grown.DamageRatio);
            j.Set(state.RingEffectEntity, field);
        }
        if (!j.TryGet(j.Self, out Blue blue))
        {
            j.Set(state.RingEffectEntity, new NonUniformScale(weapon.BulletRange.Value * (1 + grown.ScaleRatio)));
            return;
        }
        float walked = j.TryGet(Hero, out SpeedData speed) ? speed.DeltaValue * Dt : 0;
        state.Angle += walked / blue.C * MathF.Tau * (Stick.X != 0 ? MathF.Sign(Stick.X) : MathF.Sign(Stick.Y));
        j.Set(state.RingEffectEntity, new Translation(weapon.EmissionPosOffset + EcsMath.ToVector(state.Angle) * weapon.BulletRange.Value, FrontOfHero));
        j.Set(state.RingEffectEntity, new NonUniformScale(weapon.BulletSize.Value * (1 + grown.ScaleRatio)));
    }

    [Any(typeof(Mixed), typeof(Gold), typeof(Red), typeof(Green), typeof(Blue), typeof(Purple))]
    void Thunder(Job j, ref ArcGeneratorInitState state, in EquipmentData weapon, in LocalToWorld place)
    {
        if ((state.CurrentTime -= Dt) > 0)
            return;
        Rng rng = j.Rng();
        WeaponEvoType color = ColorOf(j);
        (float a, float b) = ValuesOf(j, color);
        Vector2 center = CenterOf(j, state, weapon, place.Position);
        if (state.CurrentCount == 0)
        {
            state.CurrentCount = (int)(a * weapon.BulletCount.Value);
            state.CurrentTime = weapon.Pause * rng.NextFloat(0.5f, 1.5f);
            if (j.TryGet(j.Self, out Gold gold))
                StrikeCoins(j, weapon, center, (int)gold.C);
            return;
        }
        if ((state.CurrentIntervalTime -= Dt) >= 0)
            return;
        state.CurrentCount--;
        state.CurrentIntervalTime = weapon.GenerateInterval.Value * rng.NextFloat(0.5f, 1.5f);
        if (WeaponSystemUtility.FindRandomEnemy(Units, center, Hero, ref rng) is not { } target
            || Vector2.Distance(target, center) > weapon.BulletRange.Value)
            target = center + EcsMath.ToVector(rng.NextFloat(MathF.Tau)) * weapon.BulletRange.Value * rng.NextFloat();
        Strike(j, weapon, color, target, b);
    }

    static (float A, float B) ValuesOf(Job j, WeaponEvoType color) => color switch
    {
        WeaponEvoType.Gold when j.TryGet(j.Self, out Gold gold) => (gold.A, gold.B),
        WeaponEvoType.Red when j.TryGet(j.Self, out Red red) => (red.A, red.B),
        WeaponEvoType.Green when j.TryGet(j.Self, out Green green) => (green.A, green.B),
        WeaponEvoType.Purple when j.TryGet(j.Self, out Purple purple) => (purple.A, purple.B),
        WeaponEvoType.Blue when j.TryGet(j.Self, out Blue blue) => (blue.A, blue.B),
        _ => j.TryGet(j.Self, out Mixed mixed) ? (mixed.A, mixed.B) : default,
    };

    void StrikeCoins(Job j, in EquipmentData weapon, Vector2 center, int most)
    {
        int struck = 0;
        foreach (ref readonly QuadrantData prop in quadrants.Props.Around(center, weapon.BulletRange.Value))
        {
            if (struck == most)
                break;
            if (!j.Has<Coin>(prop.Entity))
                continue;
            Strike(j, weapon, WeaponEvoType.Gold, prop.Pos, attack: 1);
            struck++;
        }
    }

    void Strike(Job j, in EquipmentData weapon, WeaponEvoType color, Vector2 target, float attack)
    {
        EquipmentData data = weapon;
        data.ParticleParam = ThunderOf(color);
        data.ColliderShape2D = disc;
        data.BulletDuration = StrikeTime;
        data.BulletSize.BasicValue *= StrikeSize;
        data.Atk.BasicValue *= attack;
        var shot = new GenerateJob(1);
        Entity strike = SpawnBullet(j, data, shot, target, new ArcGeneratorLogic());
        Announce(j, strike, shot);
    }
}
