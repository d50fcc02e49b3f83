using static Vornhald.Battle.Render.SpriteSheetParticleValue;

namespace Vornhald.Battle.Weapons;

/// <summary>Cuts with slashes, to and fro. Evolved blades gather strength before; blue slashes fly off, and coins make gold ones chop.</summary>
sealed class WordBladeSystem : WeaponSystem<WordBladeEquipment, WordBladeLogic>
{
    const float CoinSize = 1.25f, CoinLife = 1, CoinsApart = 75;
    static readonly Vector2 coinAngles = new(15, 60);
    static readonly ColliderShape2D coin = ColliderShape2D.Box(new(0.75f)), wave = ColliderShape2D.Box(new(1.2f, 3), new(0, 2.1f));

    static SpriteSheetParticleValue ChargeOf(WeaponEvoType color) => color switch
    {
        WeaponEvoType.Purple => BladeShadowDanceCharge,
        WeaponEvoType.Green => BladeCocoonCharge,
        WeaponEvoType.Red => BladeBreakingCharge,
        WeaponEvoType.Blue => BladeCutoffChargeStart,
        WeaponEvoType.Gold => BladeSmiteCharge,
        _ => BladeSouvenirCharge,
    };

    [None<BasicEquipment, WordBladeChargeLogicInit>]
    void Charge(Job j, in WordBladeEquipment blade, in EquipmentData weapon)
    {
        float coldDown = weapon.Pause, lead = Math.Min(blade.ChargeTime, coldDown), pace = coldDown / weapon.ColdDown.BasicValue;
        if (weapon.Timer > lead)
            return;
        bool isBlue = j.Has<Blue>(j.Self);
        SpriteSheetParticleValue look = ChargeOf(ColorOf(j));
        float shown = (isBlue ? Particles[(int)look].LifeTime : lead) * pace;
        Entity glow = Particles.Create(j, new CreateParticleEvent(look)
        {
            Position = new Vector3(weapon.EmissionPosOffset, -0.1f), Scale = new Vector3(weapon.BulletSize.Value), Parent = j.Self, IgnoreZ = true,
            LifeTime = shown,
        });
        if (isBlue && lead > shown)
        {
            j.Add<Buf<ParticleSequence>>(glow);
            j.Append(glow, new ParticleSequence(BladeCutoffChargeLoop, lead - shown));
        }
        j.Add<WordBladeChargeLogicInit>(j.Self);
    }

    /// <summary>
    /// An attack waits for its strength, what comes besides doesn't. Where the next one begins with the last slash of this one, the
    /// blade keeps it.
    /// </summary>
    [All<WordBladeEquipment>]
    void Spawn(Job j, in EquipmentData weapon, in Buf<GenerateJob> shots, in LocalToWorld place)
    {
        if (shots.Count == 0 || !j.TryGet(Hero, out SpriteUv hero))
            return;
        WeaponEvoType color = ColorOf(j);
        bool isReady = color == WeaponEvoType.Basic || j.Has<WordBladeChargeLogicInit>(j.Self);
        foreach (ref readonly GenerateJob shot in shots.Span)
        {
            if (!isReady && !shot.IsCopy && !shot.IsExtra)
                continue;
            EquipmentData slash = weapon;
            if (shot.CurrentCount % 2 == 1 && color is not (WeaponEvoType.Green or WeaponEvoType.Blue or WeaponEvoType.Purple))
                slash.ParticleParam = weapon.SubstituteParticleParam;
            if (color is not (WeaponEvoType.Green or WeaponEvoType.Blue))
                slash.BulletDuration = new FloatNumeric(Particles[slash.ParticleParam.Id].LifeTime);
            Entity made = Slash(j, slash, shot, place.Position, hero.FlipX, color == WeaponEvoType.Blue ? weapon.BulletSpeed.Value : 0);
            if (color == WeaponEvoType.Blue)
            {
                j.Set(made, wave);
                j.Set(made, Particles[slash.ParticleParam.Id]);
                j.Add<Buf<ParticleSequence>>(made);
                j.Append(made, new ParticleSequence(BladeCutoffSlashWave, weapon.BulletDuration.Value));
            }
            if (shot.CurrentCount == shot.MaxCount - 1 && !shot.IsCopy && !shot.IsExtra && weapon.Timer > Dt)
                j.Remove<WordBladeChargeLogicInit>(j.Self);
        }
    }

    Entity Slash(Job j, in EquipmentData data, in GenerateJob shot, Vector2 place, bool looksLeft, float speed)
    {
        Entity slash = Launch(j, data, shot, place, new WordBladeLogic());
        j.Set(slash, new SpeedData { BasicValue = speed });
        j.Set(slash, new Rotation(shot.CurrentAngle));
        j.Set(slash, new SpriteUv { FlipX = looksLeft });
        Announce(j, slash, shot);
        return slash;
    }

    /// <summary>A coin that the hero picks up becomes two, which fly off to both sides, and a chop between them.</summary>
    [All<WordBladeEquipment>]
    void Chop(Job j, in Gold gold, in EquipmentData weapon, in LocalToWorld place)
    {
        if (!j.TryGet(Hero, out WordBladeCoinTrigger trigger) || trigger.Generated || !j.TryGet(Hero, out SpriteUv hero))
            return;
        Rng rng = j.Rng();
        Vector2 stray = weapon.StandardPos + new Vector2(rng.NextFloat(-gold.C, gold.C), rng.NextFloat(-gold.C, gold.C));
        float side = rng.NextFloat(coinAngles.X, coinAngles.Y);
        Throw(BladeSmiteCoinChop1, side, weapon, gold.A);
        Throw(BladeSmiteCoinChop2, side - CoinsApart, weapon, gold.A);

        EquipmentData chop = weapon;
        if (trigger.LastEffectState == 2)
            chop.ParticleParam = weapon.SubstituteParticleParam;
        chop.Atk.BasicValue *= gold.B;
        chop.BulletDuration = new FloatNumeric(Particles[chop.ParticleParam.Id].LifeTime);
        var shot = new GenerateJob { CurrentPos = stray, CurrentAngle = weapon.StandardAngle };
        Slash(j, chop, shot, place.Position, hero.FlipX, weapon.BulletSpeed.BasicValue);

        void Throw(SpriteSheetParticleValue look, float angle, EquipmentData thrown, float speed)
        {
            thrown.ParticleParam = new ParticleParam((int)look);
            thrown.BulletSize = new FloatNumeric(CoinSize);
            thrown.BulletDuration = new FloatNumeric(CoinLife);
            thrown.ColliderShape2D = coin;
            thrown.FollowPlayerMove = false;
            var way = new GenerateJob { CurrentPos = stray, CurrentAngle = thrown.StandardAngle + angle * Constant.Degree };
            Entity flying = Launch(j, thrown, way, j.Own<LocalToWorld>().Position, new WordBladeLogic());
            j.Set(flying, new SpeedData { BasicValue = speed });
            j.Put(flying, new Penetrate { Count = -1, Time = MathUtility.Infinity });
            Announce(j, flying, way);
        }
    }

    void Forget(Job j, ref WordBladeCoinTrigger trigger)
    {
        trigger.Generated = true;
        if ((trigger.Timer -= Dt) < 0)
            j.Remove<WordBladeCoinTrigger>(j.Self);
    }
}
