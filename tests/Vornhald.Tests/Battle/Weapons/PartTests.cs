namespace Tests.Battle.Weapons;

/// <summary>Parts do in a battle what their texts promise.</summary>
public sealed class PartTests
{
    /// <summary>What each part does, as true or as a number that is at least a fifth higher with it. One creature stands to the right, one far up.</summary>
    static readonly Dictionary<string, Func<WeaponFight, float>> promises = new()
    {
        ["Shotgun.Choke"] = static fight => Yes(fight.SeesShot(3, shot => Size(fight, shot) > 2)),
        ["Shotgun.SawnOff"] = static fight => fight.Made(3),
        ["Shotgun.Needle"] = static fight => Yes(fight.Sees<ShootNeedlingLogic>(4)),
        ["Shotgun.Button"] = static fight => Yes(fight.SeesShot(6, shot => Size(fight, shot) > 3)),
        ["Champagne.Wet"] = static fight => Yes(fight.SeesOnCreature<Drunk>(15)),
        ["Champagne.Animal"] = static fight =>
        {
            fight.Place(new Vector2(3, 0), hp: 1);
            fight.Test.Get<FanaticismData>(fight.Hero).PerSecondDecreaseValue = 0;
            float most = 0;
            fight.Sees(5, () => (most = Math.Max(most, fight.Test.Get<FanaticismData>(fight.Hero).Value)) < 0);
            return most;
        },
        ["Champagne.Magnum"] = static fight => Yes(fight.SeesShot(5, shot => Size(fight, shot) > 2.5f)),
        ["Champagne.Wall"] = static fight => Yes(fight.SeesTurn(6)),
        ["Bow.Heart"] = static fight => fight.Made(6),
        ["Bow.Return"] = static fight => Yes(fight.SeesTurn(6)),
        ["Bow.Pining"] = static fight => Yes(fight.SeesTurn(10, cosine: 0.8f)),
        ["Bow.PS"] = static fight => fight.Made(12),
        ["Bow.Read"] = static fight => fight.HardestBlow(5),
        ["Tongue.Sore"] = static fight => fight.HardestBlow(12),
        ["Tongue.Shoulder"] = Holds<Dizziness>,
        ["Tongue.Personal"] = static fight =>
        {
            fight.Hurt();
            return Yes(fight.SeesShot(2.5f, shot => fight.Test.Get<EquipmentData>(shot).BulletSize.BasicScale > 0.69f));
        },
        ["Matches.Ends"] = static fight => Yes(fight.SeesShot(4, shot => fight.Test.Get<DirectionData>(shot).Value.X < -0.2f)),
        ["Matches.Run"] = static fight => Yes(fight.Sees(5, () => fight.Test.Get<SpeedData>(fight.Hero).FixValue.Ratio >= 0.4f)),
        ["Arc.Chain"] = static fight =>
        {
            Entity outOfReach = fight.Place(new Vector2(8, 0));
            fight.Place(new Vector2(5.5f, 0));
            return Yes(fight.Sees(10, () => fight.Lost(outOfReach) > 0));
        },
        ["Arc.Cable"] = static fight =>
        {
            fight.Test.Services.JoyStickValue = Vector2.UnitX;
            return Yes(fight.Sees(2, () => fight.Gains.WeaponDictionary.Exists(held =>
                fight.Test.Get<EquipmentData>(held.WeaponEntity).BulletRange.Ratio > 0.4f)));
        },
        ["Arc.Fuse2"] = static fight =>
        {
            fight.Test.Tick(times: 400);
            fight.Hurt();
            return fight.Made(0.3f);
        },
        ["Bell.Teeth"] = static fight => fight.HardestBlow(20),
        ["Bell.Big"] = static fight => fight.HardestBlow(20),
        ["Bell.Upstream"] = static fight => Yes(fight.SeesTurn(12)),
        ["Light.Limelight"] = static fight => Yes(fight.SeesOnCreature<Vulnerable>(5)),
        ["Light.Pew"] = static fight => Yes(fight.SeesOnCreature<AttackChange>(5)),
        ["Light.Rites"] = static fight =>
        {
            fight.Test.World.Put(fight.Place(new Vector2(2, 1), hp: 1), new NonUniformScale(1));
            return Yes(fight.Sees<ExplodeLogic>(8));
        },
        ["Light.Prism"] = static fight => fight.Made(6),
        ["Puddle.Feed"] = static fight =>
        {
            for (int i = 0; i < 20; i++)
                fight.Test.Create(new Exp { Count = 3 }, new Props(), fight.Spot(3 + i * 0.02f, 0.3f), new LocalToWorld());
            return Yes(fight.SeesShot(8, shot => Size(fight, shot) > 1.5f));
        },
        ["Puddle.Snack"] = static fight =>
        {
            fight.Place(new Vector2(2, 0), hp: 1);
            fight.Test.World.Put(fight.Hero, new FanaticismStatus(30));
            fight.Test.Get<HPData>(fight.Hero).Hp.CurrentValue = 10;
            return Yes(fight.Sees(8, () => fight.Test.Get<HPData>(fight.Hero).Hp.CurrentValue > 10));
        },
        ["Puddle.Excuse"] = static fight => Yes(fight.Sees<PoisonousFogLogic>(8)),
        ["Tornado.Tow"] = static fight =>
        {
            Entity light = fight.Place(new Vector2(3, 1));
            fight.Test.Get<DefenseData>(light).AntiRepulseForce = 0;
            return Yes(fight.SeesOnCreature<DragEnemy>(8));
        },
        ["Tornado.Start"] = static fight =>
        {
            fight.Test.Services.JoyStickValue = Vector2.UnitX;
            return Yes(fight.SeesShot(5, shot => Size(fight, shot) > 2));
        },
        ["Tornado.Reap"] = static fight =>
        {
            fight.Test.Tick(times: 120);
            Entity attacker = fight.Place(new Vector2(1, 0));
            fight.Test.Get<Buf<DamageEvent>>(fight.Hero).Add(new DamageEvent { Attacker = attacker, Damage = 1 });
            return fight.Made(0.3f);
        },
        ["Trimmer.Rev"] = static fight => fight.HardestBlow(6),
        ["Trimmer.Door"] = static fight =>
        {
            Entity comes = fight.Place(new Vector2(2.5f, 0));
            fight.Test.Get<DefenseData>(comes).AntiRepulseForce = 0;
            fight.Test.Get<SpeedData>(comes).BasicValue = 2;
            fight.Test.Get<DirectionData>(comes).Value = -Vector2.UnitX;
            fight.Test.Services.JoyStickValue = Vector2.UnitX;
            return Yes(fight.Sees<DesperateResistBulletPlayerTrigger>(6));
        },
        ["Trimmer.Splinters"] = static fight => Yes(fight.Sees<RipplingCircle>(5)),
        ["RocketCat.Tail"] = static fight =>
        {
            fight.Test.Tick(times: 60);
            fight.Hurt();
            return fight.Made(0.3f);
        },
        ["RocketCat.Nose"] = static fight => Chase(fight, distance: 4),
        ["RocketCat.Present"] = static fight =>
        {
            fight.Test.World.Put(fight.Place(new Vector2(3, 0.5f), hp: 1), new ExpDrop { Count = 3 });
            fight.Test.World.Put(fight.Place(new Vector2(3, -0.5f), hp: 1), new CoinDrop { CountRange = Vector2.One, WorthRange = Vector2.One });
            List<Entity> drops = [];
            fight.Sees(15, () => (drops = fight.Test.World.Query<Props>().ToList()).Count > 1);
            return drops.Count(drop => fight.Test.Get<Props>(drop).Pick);
        },
        ["RocketCat.Hairball"] = static fight => Yes(fight.SeesShot(20, shot => Size(fight, shot) > 2.5f)),
        ["Firefly.Family"] = static fight =>
        {
            Entity victim = fight.Place(new Vector2(1.5f, 0));
            if (!fight.Sees(6, () => fight.Test.World.TryGet(victim, out FireflyParasitism seeds) && seeds.Value > 0))
                return 0;
            fight.Test.Get<HPData>(victim).Hp.CurrentValue = 0.5f;
            return Yes(fight.SeesShot(4, shot => Vector2.Distance(fight.At(shot), new Vector2(1.5f, 0)) < 0.6f && !fight.Test.World.Exists(victim)));
        },
        ["Firefly.Jar"] = static fight =>
        {
            fight.Test.Tick(times: 150);
            fight.Hurt();
            return fight.Made(0.2f);
        },
        ["Firefly.Helmet"] = static fight =>
        {
            Surround(fight);
            fight.Test.Tick(times: 600);
            return fight.Damage;
        },
        ["Keys.Freezer"] = Holds<Imprison>,
        ["Keys.Out"] = static fight =>
        {
            Entity near = fight.Place(new Vector2(4, 0.5f));
            fight.Test.Get<DefenseData>(near).AntiRepulseForce = 0;
            fight.Sees(6, () => false);
            return fight.At(near).Length();
        },
        ["Keys.Master"] = static fight => fight.HardestBlow(6),
        ["Keys.Door"] = static fight =>
        {
            fight.Test.Tick(times: 10);
            fight.Test.Get<SpriteUv>(fight.Hero).FlipX = true;
            return Yes(fight.Sees(1, () => fight.Gains.WeaponDictionary.Exists(held =>
                fight.Test.Get<EquipmentData>(held.WeaponEntity).BulletSize.BasicScale > 0.3f)));
        },
    };

    /// <summary>Promises for parts that have none of their own, by what they give first.</summary>
    static readonly Dictionary<Type, Func<WeaponFight, float>> kinds = new()
    {
        [typeof(BuffVariable<OnFire>)] = static fight => Yes(fight.SeesOnCreature<OnFire>(20)),
        [typeof(BuffVariable<OnPoisoned>)] = static fight => Yes(fight.SeesOnCreature<OnPoisoned>(20)),
        [typeof(BuffVariable<Freeze>)] = Holds<Freeze>,
        [typeof(BuffVariable<SpeedChange>)] = static fight =>
        {
            foreach (Entity creature in fight.Crowd)
                fight.Test.Get<SpeedData>(creature).BasicValue = 1;
            return Yes(fight.Sees(8, () => fight.Crowd.Any(creature => fight.Test.Get<SpeedData>(creature).Value < 0.7f)));
        },
        [typeof(BuffVariable<StaticBonus>)] = static fight => fight.HardestBlow(5),
        [typeof(BuffVariable<BulletDamageIncreasesOverTime>)] = static fight => fight.HardestBlow(10),
        [typeof(BuffVariable<HeartSeeker>)] = static fight =>
        {
            fight.Place(new Vector2(5, 0));
            return fight.HardestBlow(5);
        },
        [typeof(BuffVariable<LastAttack>)] = static fight => fight.HardestBlow(5),
        [typeof(BuffVariable<CyclotronSlash>)] = static fight =>
        {
            fight.Place(new Vector2(-3, 0)); // he turns to that side
            fight.Test.Tick(times: 120);
            fight.Test.Get<SpriteUv>(fight.Hero).FlipX = true;
            return fight.HardestBlow(1.5f);
        },
        [typeof(BuffVariable<KillEnemyCountIncreaseDamage>)] = static fight =>
        {
            for (int i = 0; i < 400; i++)
                fight.Place(EcsMath.ToVector(i) * 3, hp: 1);
            return fight.HardestBlow(30);
        },
        [typeof(BuffVariable<ExtraDamageToBossAndElite>)] = static fight =>
        {
            foreach (Entity creature in fight.Test.World.Query<Enemy>().ToList())
                fight.Test.Get<Enemy>(creature).Elite = true;
            var (softest, before) = (float.MaxValue, 0f); // not only the rocket hates them, its blast does, too
            fight.Sees(8, () =>
            {
                softest = fight.Damage > before ? Math.Min(softest, fight.Damage - before) : softest;
                before = fight.Damage;
                return false;
            });
            return softest;
        },
        [typeof(BuffVariable<Penetrate>)] = static fight =>
        {
            for (int i = 0; i < 8; i++)
                fight.Place(new Vector2(4 + i, 0));
            fight.Sees(5, static () => false);
            return fight.Damage;
        },
        [typeof(BuffVariable<Track>)] = static fight => Chase(fight, distance: 2.5f),
        [typeof(BuffVariable<Rebound>)] = static fight => Yes(fight.SeesTurn(12, cosine: 0.1f)),
        [typeof(BuffVariable<Explode>)] = static fight => Yes(fight.Sees<ExplodeLogic>(5)),
        [typeof(BuffVariable<FirePath>)] = static fight => Yes(fight.Sees<FirePathTag>(5)),
        [typeof(BuffVariable<SonicShock>)] = static fight => Yes(fight.Sees<RipplingCircle>(8)),
        [typeof(BuffVariable<Proliferation>)] = static fight =>
        {
            Surround(fight);
            return fight.Made(8);
        },
        [typeof(ContinuousFiringBuffVariable)] = static fight => fight.Made(6),
        [typeof(BuffVariable<AttributeResonator>)] = static fight => fight.Made(6),
        [typeof(BuffVariable<EnemyApproachAdditionalAttack>)] = static fight =>
        {
            Surround(fight);
            return fight.Made(8);
        },
        [typeof(BuffVariable<KillGetAdditionalAttack>)] = static fight =>
        {
            for (int i = 0; i < 200; i++) // not all fall at once
                fight.Place(EcsMath.ToVector(i) * (2 + i * 0.02f), hp: 1 + i % 10 * 12);
            return fight.Made(12);
        },
        [typeof(BuffVariable<Recoil>)] = static fight => Yes(fight.Sees(3, () => fight.At(fight.Hero).Length() > 0.3f)),
        [typeof(BuffVariable<RepulseReverse>)] = static fight =>
        {
            Entity light = fight.Place(new Vector2(3.8f, 0));
            fight.Test.Get<DefenseData>(light).AntiRepulseForce = 0;
            return Yes(fight.Sees(8, () => fight.At(light).X < 3.6f));
        },
        [typeof(BuffVariable<CoinHarvest>)] = static fight =>
        {
            for (int i = 0; i < 200; i++)
                fight.Place(EcsMath.ToVector(i) * 2, hp: 1);
            return Yes(fight.Sees<Coin>(20));
        },
        [typeof(BuffVariable<DropPickup>)] = static fight =>
        {
            fight.Place(new Vector2(5, 0));
            Entity[] coins = [.. Enumerable.Range(0, 240).Select(i => // in rings out of his reach
                fight.Test.Create(new Coin(), new Props(), fight.Spot(EcsMath.ToVector(i * MathF.Tau / 40) * (3 + i / 40)), new LocalToWorld()))];
            return Yes(fight.Sees(10, () => coins.Any(coin => !fight.Test.World.Exists(coin) || fight.Test.Get<Props>(coin).Pick)));
        },
    };

    /// <summary>What each form does that the plain weapon doesn't.</summary>
    static readonly Dictionary<string, Func<WeaponFight, bool>> signatures = new()
    {
        ["Shotgun.Red"] = static fight =>
        {
            fight.Place(new Vector2(-4, 0)); // where he is shoved to
            float Away() => fight.At(fight.Hero).Length();
            return fight.SeesOnCreature<Dizziness>(6) && fight.Sees(2, () => Away() > 1) && fight.Sees(2, () => Away() < 0.3f);
        },
        ["Shotgun.Blue"] = static fight => fight.Made(1.5f) > 20,
        ["Shotgun.Green"] = static fight => fight.Sees(2, () => fight.Shots.Select(shot => fight.Test.Get<SpeedData>(shot).BasicValue).Distinct().Count() > 9),
        ["Shotgun.Mixed"] = static fight =>
        {
            fight.Put(fight.Gains.WeaponDictionary[0], "Kick");
            return !fight.Sees(3, () => fight.At(fight.Hero).Length() > 0.3f);
        },
        ["Shotgun.Gold"] = static fight =>
        {
            fight.Place(new Vector2(3, 0), hp: 1);
            return fight.Sees(3, () => fight.Gains.WeaponDictionary.Exists(held => fight.Test.World.TryGet(held.WeaponEntity, out KillEnemyCoinAdd more)
                && more.TotalAddition > 0));
        },
        ["Champagne.Red"] = static fight =>
        {
            fight.Test.Get<HPData>(fight.Hero).ModifyMaxValue(ratio: false, 10000);
            return fight.HardestBlow(6) > 1000;
        },
        ["Champagne.Blue"] = static fight => fight.SeesOnCreature<Drunk>(20),
        ["Champagne.Green"] = static fight =>
        {
            fight.Test.Get<HPData>(fight.Hero).Hp.CurrentValue = 10;
            return fight.Sees(10, () => fight.Test.Get<HPData>(fight.Hero).Hp.CurrentValue > 15);
        },
        ["Champagne.Mixed"] = static fight =>
        {
            Entity creature = fight.Place(new Vector2(9, 0));
            return fight.Sees(12, () =>
            {
                foreach (Entity grenade in fight.Test.World.Query<LaunchGrenadeLogic>().ToList())
                    fight.Move(creature, fight.At(grenade)); // it catches them
                return fight.Test.Has<Dizziness>(creature);
            });
        },
        ["Champagne.Gold"] = static fight => fight.SeesShot(4, shot => fight.Test.Get<DirectionData>(shot).Value.Y < -0.6f), // comes down again
        ["Champagne.Purple"] = static fight => fight.SeesOnCreature<Drunk>(20),
        ["Bow.Red"] = static fight => fight.Sees<PathGeneratingParticleTrigger>(8) && fight.Sees<ExplodeLogic>(3),
        ["Bow.Blue"] = static fight => fight.Sees<IceRoadSlotEffect>(8),
        ["Bow.Green"] = static fight => fight.SeesOnCreature<SpeedChangeState>(4),
        ["Bow.Gold"] = static fight => fight.Sees(1,
            () => fight.Gains.WeaponDictionary.Exists(held => fight.Test.Get<EquipmentData>(held.WeaponEntity).BulletCount.Value > 12)),
        ["Bow.Purple"] = static fight => fight.Sees<ExplodeLogic>(5),
        ["Tongue.Red"] = static fight => fight.Sees<SlashArea>(4),
        ["Tongue.Blue"] = static fight => fight.Sees<RipplingCircle>(4),
        ["Tongue.Mixed"] = static fight => fight.Gains.WeaponDictionary.Exists(held => held.WeaponEvoType == WeaponEvoType.Mixed) && fight.Made(5) > 20,
        ["Tongue.Gold"] = static fight =>
        {
            fight.Test.Create(new Coin(), new Props { Pick = true }, fight.Spot(1, 0), new LocalToWorld());
            return fight.Sees(2, () => fight.Test.Has<WordBladeCoinTrigger>(fight.Hero));
        },
        ["Matches.Gold"] = static fight =>
        {
            fight.Test.Services.LastJoyStickValue = Vector2.UnitX;
            Vector2 Place(Entity shot) => fight.At(shot);
            Entity flame = default;
            fight.SeesShot(4, shot => fight.Test.Get<EquipmentLogicData>(flame = shot).Timer > 0.3f);
            Vector2 before = Place(flame);
            fight.Test.Services.LastJoyStickValue = -Vector2.UnitX;
            fight.Test.Tick(times: 3);
            return Vector2.Dot(before.Direction(), Place(flame).Direction()) < -0.5f;
        },
        ["Arc.Mixed"] = static fight =>
        {
            Entity light = fight.Place(new Vector2(4, 0));
            fight.Test.Get<DefenseData>(light).AntiRepulseForce = 0;
            return fight.Sees(6, () => fight.At(light).X < 3.5f);
        },
        ["Bell.Blue"] = static fight =>
        {
            fight.Test.Services.JoyStickValue = Vector2.UnitX;
            return fight.Sees(6, () => fight.At(fight.Hero).Length() > 36); // on foot he wouldn't come so far
        },
        ["Bell.Gold"] = static fight =>
        {
            Entity[] coins = [.. Enumerable.Range(-12, 25).Select(x => fight.Test.Create(new Coin(), new Props(), fight.Spot(x, 12), new LocalToWorld()))];
            return fight.Sees(12, () => coins.Any(coin => !fight.Test.World.Exists(coin) || fight.Test.Get<Props>(coin).Pick));
        },
        ["Bell.Purple"] = static fight =>
        {
            if (!fight.Sees(20, () => fight.Test.World.TryGet(fight.Hero, out BulletLockHp hold) && !hold.NearBullet.IsNull))
                return false;
            fight.Hurt(1e6f);
            fight.Test.Tick(times: 2);
            return !fight.Test.Has<Dead>(fight.Hero);
        },
        ["Light.Gold"] = static fight => fight.Gains.WeaponDictionary.Exists(held => fight.Test.Has<ExpConvertCoin>(held.WeaponEntity))
            || fight.Sees(1, () => fight.Gains.WeaponDictionary.Exists(held => fight.Test.Has<ExpConvertCoin>(held.WeaponEntity))),
        ["Puddle.Mixed"] = static fight => fight.Sees<RipplingCircle>(8),
        ["Puddle.Gold"] = static fight => fight.Sees<ExplodeLogic>(8),
        ["Arc.Gold"] = static fight =>
        {
            fight.Test.Create(new Coin(), new Props(), fight.Spot(-4, 0), new LocalToWorld());
            return fight.SeesShot(12, shot => Vector2.Distance(fight.At(shot), new Vector2(-4, 0)) < 0.01f);
        },
        ["Arc.Red"] = static fight => Pushes(fight, new Vector2(3, 2)),
        ["Arc.Blue"] = static fight => fight.SeesShot(8, shot => fight.Test.Get<EquipmentLogicData>(shot).Timer > 5),
        ["Arc.Purple"] = static fight => fight.SeesShot(8, shot => fight.Test.Get<EquipmentLogicData>(shot).Timer > 5),
        ["Arc.Green"] = static fight => fight.SeesShot(12, shot => !fight.Test.Get<ArcGeneratorLogic>(shot).IsArc),
        ["Bell.Mixed"] = static fight =>
            fight.Sees(9, () => fight.Shots.Count() > 3 && fight.Shots.Max(shot => Size(fight, shot)) > 1.3f * fight.Shots.Min(shot => Size(fight, shot))),
        ["Bell.Green"] = static fight => fight.SeesTurn(9),
        ["Tongue.Green"] = static fight => Ways(fight, 4) > 3,
        ["Bow.Mixed"] = static fight => Ways(fight, 3) > 7,
        ["Trimmer.Red"] = static fight =>
        {
            for (int i = 0; i < 20; i++)
                fight.Place(EcsMath.ToVector(i) * 2); // it wears only while it cuts
            return fight.HardestBlow(20) > 500;
        },
        ["Trimmer.Blue"] = static fight => fight.SeesOnCreature<Freeze>(30),
        ["Firefly.Purple"] = static fight => fight.SeesShot(12, shot => fight.Test.World.TryGet(shot, out Proliferation more) && more.Count < 2),
        ["Light.Mixed"] = static fight => fight.Sees(4, () => fight.Shots.Count() > 7
            && fight.Shots.All(shot => Math.Abs(fight.At(shot).Length() - 5.5f) < 0.5f)),
        ["Light.Red"] = static fight => fight.SeesShot(4, shot => fight.Test.Get<EquipmentLogicData>(shot).Timer < 0.1f
            && fight.Test.Get<ColliderShape2D>(shot).Size.X + fight.Test.Get<ColliderShape2D>(shot).Radius > 0),
        ["Light.Blue"] = static fight => fight.SeesOnCreature<Freeze>(15),
        ["Light.Green"] = static fight => fight.Sees<HolyThunderTag>(9),
        ["Keys.Blue"] = static fight => fight.SeesOnCreature<Freeze>(30),
        ["Keys.Green"] = static fight => fight.SeesShot(9, shot => fight.Test.Get<EquipmentLogicData>(shot).Timer > 2 && fight.At(shot).Length() < 6
            && fight.Test.World.Has<Spin>(shot)),
        ["Puddle.Red"] = static fight =>
        {
            for (int i = 0; i < 20; i++)
                fight.Place(new Vector2(3, i * 0.1f), hp: 1);
            return fight.Sees(20, () => fight.Shots.Select(shot => fight.Test.Get<NonUniformScale>(shot).X).DefaultIfEmpty().Max() > 2.5f);
        },
        ["Puddle.Blue"] = static fight => fight.SeesOnCreature<Freeze>(30),
        ["Puddle.Green"] = static fight => fight.SeesOnCreature<OnPoisoned>(20),
        ["Tornado.Gold"] = static fight => Gathers(fight),
        ["Keys.Mixed"] = static fight => Gathers(fight),
        ["Tornado.Red"] = static fight =>
        {
            fight.Test.Get<HPData>(fight.Hero).Hp.CurrentValue = 5;
            return fight.SeesShot(5, shot => fight.Test.Get<NonUniformScale>(shot).X > 2.5f);
        },
        ["Tornado.Green"] = static fight =>
        {
            fight.SeesShot(5, static _ => true);
            fight.Move(fight.Hero, new Vector2(30, 0)); // they come along
            fight.Test.Tick(times: 2);
            return fight.Shots.All(shot => fight.At(shot).X > 20);
        },
        ["Matches.Mixed"] = static fight =>
            fight.SeesShot(5, shot => fight.Test.Get<EquipmentLogicData>(shot).Timer > 1.5f && fight.Test.Get<SpeedData>(shot).Value < 0.1f),
        ["Matches.Green"] = static fight => fight.SeesOnCreature<OnPoisoned>(9),
        ["Matches.Red"] = static fight => fight.SeesShot(5, shot => fight.Test.Get<NonUniformScale>(shot).X > 2.4f),
        ["Matches.Blue"] = static fight => fight.SeesOnCreature<Freeze>(30),
        ["Matches.Purple"] = static fight => fight.Made(6) > 25,
        ["Shotgun.Purple"] = static fight => fight.Sees<DoubleBarreledShotgunShadow>(5),
        ["Tornado.Purple"] = static fight => Draws(fight, new Vector2(4, 0.4f)),
        ["Light.Purple"] = static fight => Draws(fight, new Vector2(6.6f, 0.6f)),
        ["Tornado.Mixed"] = static fight =>
        {
            fight.Test.Tick(times: 5);
            fight.Test.World.Put(fight.Hero, new FanaticismStatus(30));
            return fight.Sees<WindScatterBullet>(2);
        },
        ["Trimmer.Mixed"] = static fight =>
        {
            for (int i = 0; i < 5; i++)
                fight.Place(new Vector2(1.5f + i * 0.3f, 0.2f), hp: 1);
            return fight.Made(6) > 2;
        },
        ["Trimmer.Gold"] = static fight => fight.Sees(8, () => fight.Test.World.Query<Coin>().Count > 0),
        ["Trimmer.Purple"] = static fight =>
        {
            Entity saw = default;
            if (!fight.SeesShot(8, shot => fight.Test.World.TryGet(saw = shot, out ChainSawPurpleStickTag stuck) && stuck.IsIn))
                return false;
            Entity creature = fight.Test.Get<ChainSawPurpleStickTag>(saw).StickEntity;
            fight.Move(creature, fight.At(creature) * 10); // it takes the saw along, which goes on cutting it
            fight.Test.Tick(times: 5);
            float lost = fight.Lost(creature);
            return fight.Sees(2, () => fight.Lost(creature) > lost);
        },
        ["RocketCat.Green"] = static fight =>
        {
            fight.Test.Tick(times: 5);
            fight.Test.World.Put(fight.Hero, new FanaticismStatus(30));
            return fight.Sees(3, () => fight.Gains.WeaponDictionary.Exists(held => fight.Test.Get<EquipmentData>(held.WeaponEntity).ColdDown.BasicValue < 1));
        },
        ["RocketCat.Mixed"] = static fight =>
        {
            fight.Test.World.Put(fight.Hero, new FanaticismStatus(30));
            return fight.Sees<RocketBomb>(6);
        },
        ["RocketCat.Red"] = static fight => fight.Sees<FirePathTag>(20),
        ["RocketCat.Blue"] = static fight => fight.SeesOnCreature<Vulnerable>(15),
        ["RocketCat.Gold"] = static fight => fight.SeesOnCreature<FollowTarget>(20),
        ["RocketCat.Purple"] = static fight => fight.Sees<SpiralSurroundState>(15),
        ["Firefly.Red"] = static fight => fight.Sees<ExplodeLogic>(8) && fight.SeesOnCreature<OnFire>(1),
        ["Firefly.Blue"] = static fight => fight.SeesShot(5, shot => fight.At(shot).Length() < 4 && fight.Test.Has<Spin>(shot)),
        ["Firefly.Green"] = static fight => fight.SeesOnCreature<FollowTarget>(8),
        ["Firefly.Mixed"] = static fight => fight.SeesShot(5, shot => fight.Test.Has<Split>(shot)) && fight.Made(3) > 20,
        ["Firefly.Gold"] = static fight => fight.SeesShot(5, shot => fight.Test.Get<SpeedData>(shot) is { BasicValue: < 0.01f }),
        ["Keys.Red"] = static fight => fight.Sees(8, () => fight.Test.World.Query<FirePathTag>().Count > 0),
        ["Keys.Gold"] = static fight =>
            fight.SeesShot(6, shot => fight.Test.Get<EquipmentData>(shot).BulletSize is var size && size.Value >= 1.8f * size.BasicValue),
        ["Keys.Purple"] = static fight => fight.SeesShot(12, shot => fight.Test.World.TryGet(shot, out ReboundWithBullet bump) && bump.ResetTimer > 0),
    };

    static void Surround(WeaponFight fight)
    {
        for (int i = 0; i < 30; i++)
            fight.Place(EcsMath.ToVector(i) * (2 + i * 0.1f));
    }

    /// <summary>Somebody can't run away, but does as soon as it is over.</summary>
    static float Holds<T>(WeaponFight fight) where T : struct
    {
        if (!fight.SeesOnCreature<T>(60)) // one hit in eight may need so long
            return 0;
        Entity held = fight.Crowd.First(fight.Test.Has<T>);
        Vector2 place = fight.At(held);
        fight.Test.Get<ORCAAgent>(held).Velocity = new Vector2(5, 0);
        fight.Test.Tick(times: 30);
        return Yes(fight.At(held) == place && fight.Sees(5, () => fight.At(held) != place));
    }

    /// <summary>How often he is hit who stood to the right and now runs round the hero.</summary>
    static float Chase(WeaponFight fight, float distance)
    {
        Entity runner = fight.Crowd[0];
        (float angle, float lost, int hits) = (0, 0, 0);
        fight.Sees(30, () =>
        {
            fight.Move(runner, EcsMath.ToVector(angle += 0.05f) * distance);
            hits += fight.Lost(runner) > lost ? 1 : 0;
            lost = fight.Lost(runner);
            return false;
        });
        return hits;
    }

    static float Yes(bool happens) => happens ? 1 : 0;
    static float Size(WeaponFight fight, Entity shot) => fight.Test.Get<EquipmentData>(shot).BulletSize.Value;

    /// <summary>
    /// All parts but those that only change numbers. Of whoever is new here <see cref="PartUseTests"/> sees that he does something.
    /// </summary>
    public static TheoryData<string> Parts => [.. Content.Load<WeaponDatabase>().Values.SelectMany(static weapon => weapon.OverseasPartConfigs
        .Select(part => (Name: $"{weapon.Name.Subject}.{part.Name.Subject}", Part: part)).Where(static one => PromiseOf(one.Name, one.Part) != null)
        .Select(static one => one.Name))];

    static Func<WeaponFight, float>? PromiseOf(string name, PartConfig part) =>
        BuffsOf(part).FirstOrDefault() is { } first ? promises.GetValueOrDefault(name) ?? kinds.GetValueOrDefault(first.GetType()) : null;

    static IEnumerable<BuffVariableBase> BuffsOf(PartConfig part) => [.. part.EquipmentBuff, .. part.BulletBuff, .. part.AttackBuff];

    [Theory, MemberData(nameof(Parts))]
    public void A_part_does_what_its_text_promises(string name)
    {
        string[] words = name.Split('.');
        WeaponConfig weapon = WeaponFight.Find(words[0]);
        PartConfig part = WeaponFight.FindPart(weapon, words[1]);
        Func<WeaponFight, float> promise = PromiseOf(name, part)!;
        // Some parts only make two of another one stronger.
        string[] others = part.Resonator == null ? [] : [.. Enumerable.Repeat(
            weapon.OverseasPartConfigs.Find(other => other.Guid == part.Resonator.Value.PartGuid)!.Name.Subject, 2)];
        float With(params string[] parts)
        {
            using WeaponFight fight = new(creatures: 0);
            fight.Place(new Vector2(3, 0));
            fight.Place(new Vector2(0, 8)); // where a fish comes along
            fight.Hold(weapon, parts: parts);
            return promise(fight);
        }
        float without = With(others), with = With([.. others, words[1]]);
        Assert.True(with > without * 1.2f, $"{without} without, {with} with it.");
    }

    /// <summary>The first hit moves a creature to the shot, not away from it.</summary>
    static bool Draws(WeaponFight fight, Vector2 place)
    {
        Entity creature = fight.Place(place);
        fight.Test.Get<DefenseData>(creature).AntiRepulseForce = 0;
        Vector2 Moved() => fight.At(creature) - place;
        return fight.Sees(12, () => Moved().Length() > 0.01f)
            && Vector2.Dot(Moved(), fight.Shots.Select(shot => fight.At(shot) - place).MinBy(static way => way.Length())) > 0;
    }

    static bool Pushes(WeaponFight fight, Vector2 place)
    {
        Entity creature = fight.Place(place);
        fight.Test.Get<DefenseData>(creature).AntiRepulseForce = 0;
        return fight.Sees(9, () => Vector2.Distance(fight.At(creature), place) > 0.01f);
    }

    /// <summary>Counts the directions in which shots fly at once.</summary>
    static int Ways(WeaponFight fight, float seconds)
    {
        int most = 0;
        fight.Sees(seconds, () =>
        {
            most = Math.Max(most, fight.Shots.Select(shot => MathF.Round(fight.Test.Get<DirectionData>(shot).Value.Angle() * 20)).Distinct().Count());
            return false;
        });
        return most;
    }

    static bool Gathers(WeaponFight fight)
    {
        Entity[] coins = [.. Enumerable.Range(0, 160).Select(i =>
            fight.Test.Create(new Coin(), new Props(), fight.Spot(EcsMath.ToVector(i * MathF.Tau / 40) * (5 + i / 40)), new LocalToWorld()))];
        return fight.Sees(12, () => coins.Any(coin => !fight.Test.World.Exists(coin) || fight.Test.Get<Props>(coin).Pick));
    }

    public static TheoryData<string> Forms => [.. signatures.Keys];

    [Theory, MemberData(nameof(Forms))]
    public void An_evolved_form_does_what_the_plain_weapon_cannot(string name)
    {
        string weapon = name.Split('.')[0];
        bool With(WeaponEvoType color)
        {
            using WeaponFight fight = new(creatures: 0);
            fight.Place(new Vector2(3, 0));
            fight.Place(new Vector2(0, 8));
            fight.Hold(WeaponFight.Find(weapon), color);
            return signatures[name](fight);
        }
        Assert.Equal((false, true), (With(WeaponEvoType.Basic), With(Enum.Parse<WeaponEvoType>(name.Split('.')[1]))));
    }

    /// <summary>The weapon has become something, and gained by another part before.</summary>
    [Theory]
    [InlineData("Arc", WeaponEvoType.Basic, "Volts", "Slippers", 1.6f)]
    [InlineData("Bow", WeaponEvoType.Blue, "String", "Read", 1.6f)]
    [InlineData("Light", WeaponEvoType.Basic, "Bulb", "Glow", 1.8f)]
    public void A_share_is_one_of_all_that_the_weapon_has(string weapon, WeaponEvoType color, string before, string part, float share)
    {
        float Hardest(params string[] parts)
        {
            using WeaponFight fight = new();
            fight.Hold(WeaponFight.Find(weapon), color, parts);
            return fight.HardestBlow(12);
        }
        Assert.Equal(share, Hardest(before, part) / Hardest(before), 0.15f * (share - 1));
    }

    /// <summary>In a crowd somebody is cut in every tick.</summary>
    [Theory]
    [InlineData(WeaponEvoType.Basic, 0)]
    [InlineData(WeaponEvoType.Basic, 60)]
    [InlineData(WeaponEvoType.Blue, 60)]
    public void A_saw_warms_up_as_much_on_one_as_on_many(WeaponEvoType color, int creatures)
    {
        float Hardest(params string[] parts)
        {
            using WeaponFight fight = new(creatures);
            fight.Place(new Vector2(3, 0));
            fight.Hold(WeaponFight.Find("Trimmer"), color, parts);
            return fight.HardestBlow(12);
        }
        Assert.InRange(Hardest("Rev") / Hardest(), 1.35f, 1.5f);
    }

    [Fact]
    public void A_blue_tongue_that_takes_it_personally_still_rings()
    {
        using WeaponFight fight = new();
        fight.Hold(WeaponFight.Find("Tongue"), WeaponEvoType.Blue, "Personal");
        fight.Test.Tick();
        fight.Hurt();
        Assert.True(fight.Sees<RipplingCircle>(3));
    }

    /// <summary>The place that it came from is where its cat stands.</summary>
    [Fact]
    public void A_rocket_that_went_up_comes_down_on_somebody()
    {
        using WeaponFight fight = new(creatures: 0);
        Entity creature = fight.Place(new Vector2(9, 0));
        fight.Hold(WeaponFight.Find("RocketCat"), WeaponEvoType.Red);
        Assert.True(fight.Sees<RedRocketCatNuclearCrater>(12));
        Entity crater = fight.Test.World.Query<RedRocketCatNuclearCrater>().ToList()[0];
        Assert.True(Vector2.Distance(fight.At(crater), fight.At(creature)) < 1);
    }

    [Fact]
    public void A_cat_whose_tail_is_stepped_on_fires_whatever_it_is_busy_with()
    {
        using WeaponFight fight = new(creatures: 0);
        fight.Hold(WeaponFight.Find("RocketCat"), parts: "Tail");
        int volleys = 0;
        for (int i = 0; i < 5; i++)
        {
            fight.Test.Tick(times: 400); // the part rests after each
            Assert.Equal(0, fight.Test.World.Query<RocketCatLogic>().Count);
            fight.Hurt();
            fight.Test.Tick(times: 5);
            volleys += fight.Test.World.Query<RocketCatLogic>().Count > 4 ? 1 : 0;
        }
        Assert.Equal(5, volleys);
    }

    [Fact]
    public void A_cat_in_a_hurry_fires_the_last_rocket_too()
    {
        using WeaponFight fight = new();
        fight.Hold(WeaponFight.Find("RocketCat"), parts: ["Hairball", "Pockets", "Pockets", "Nap"]);
        Assert.True(fight.SeesShot(10, shot => Size(fight, shot) > 2.5f));
    }

    /// <summary>It fires for so long that it hardly had the time to walk, and soon nobody was where it was.</summary>
    [Fact]
    public void A_cat_with_many_rockets_keeps_up_with_whoever_goes_straight_on()
    {
        const float Step = 5 * BattleClock.Tick, OutOfView = 24;
        using WeaponFight fight = new(creatures: 30);
        WeaponDetail held = fight.Hold(WeaponFight.Find("RocketCat"), parts: [.. Enumerable.Repeat("Pockets", 6)]);
        float farthest = 0;
        for (float way = 0; way < 200; way += Step)
        {
            foreach (Entity unit in fight.Crowd.Append(fight.Hero))
                fight.Test.Get<Translation>(unit).X += Step;
            fight.Test.Services.PlayerPosProp = fight.Test.Get<Translation>(fight.Hero).XY;
            fight.Test.Tick();
            farthest = Math.Max(farthest, Vector2.Distance(fight.At(held.WeaponEntity), fight.At(fight.Hero)));
        }
        Assert.InRange(farthest, 0, OutOfView);
    }

    /// <summary>
    /// Rockets ended in the middle of the first whom they found, whatever they could still have gone through. Golden ones of a cat in a
    /// hurry lay there for a moment only.
    /// </summary>
    [Theory]
    [InlineData(WeaponEvoType.Basic, "Claws")]
    [InlineData(WeaponEvoType.Mixed)]
    [InlineData(WeaponEvoType.Gold, "Nap", "Nap")]
    public void Rockets_that_hunt_go_through_the_crowd_like_others(WeaponEvoType color, params string[] parts)
    {
        float Damage(params string[] parts)
        {
            using WeaponFight fight = new();
            fight.Hold(WeaponFight.Find("RocketCat"), color, parts);
            fight.Test.Tick(times: 20 * 60);
            return fight.Damage;
        }
        Assert.InRange(Damage([.. parts, "Nose"]) / Damage(parts), 0.9f, 3);
    }

    [Fact]
    public void Splashes_of_a_puddle_that_pulls_push_nobody_away()
    {
        using WeaponFight fight = new();
        fight.Hold(WeaponFight.Find("Puddle"), WeaponEvoType.Mixed, "Suck");
        Query splashes = fight.Test.World.Query<RipplingCircle>();
        Assert.True(fight.Sees(8, () => splashes.Count > 0));
        Assert.All(splashes.ToList(), splash => Assert.Equal(0, fight.Test.Get<RipplingCircle>(splash).Repulse));
    }

    /// <summary>They came from the edges of the view, wherever he was, and pushed him out of each other's way.</summary>
    [Theory]
    [InlineData(WeaponEvoType.Mixed)]
    [InlineData(WeaponEvoType.Gold)]
    [InlineData(WeaponEvoType.Blue)]
    [InlineData(WeaponEvoType.Green)]
    public void Fish_find_a_boss_who_is_alone(WeaponEvoType color)
    {
        using WeaponFight fight = new(creatures: 0);
        fight.Test.World.Add<Boss>(fight.Place(new Vector2(6, 2)));
        WeaponDetail held = fight.Hold(WeaponFight.Find("Bell"), color);
        fight.Test.Tick(times: 1200);
        Assert.InRange(fight.Damage / fight.Test.Get<EquipmentData>(held.WeaponEntity).Atk.Value, 50, 1000);
    }

    /// <summary>A fish that is as large as the view bites hundreds at once. Each bite made a ring, and each ring struck them all.</summary>
    [Fact]
    public void A_fish_that_bites_everybody_makes_few_waves()
    {
        using WeaponFight fight = new(creatures: 200);
        fight.Hold(WeaponFight.Find("Bell"), WeaponEvoType.Purple, ["Splash", .. Enumerable.Repeat("Fat", 6)]);
        Query waves = fight.Test.World.Query<RipplingCircle>(), fish = fight.Test.World.Query<BellLogic>();
        Assert.True(fight.Sees(8, () => waves.Count > 0));
        Assert.False(fight.Sees(5, () => waves.Count > fish.Count));
    }

    [Fact]
    public void Live_ground_that_a_beam_has_crossed_stays_larger_and_stronger()
    {
        using WeaponFight fight = new(creatures: 0);
        WeaponDetail held = fight.Hold(WeaponFight.Find("Arc"), WeaponEvoType.Purple);
        fight.Test.Tick(times: 10);
        Entity ground = fight.Shots.Single(shot => fight.Test.Get<EquipmentData>(shot).BulletDuration.Value < 0);
        (float, float) Now() => (fight.Test.Get<EquipmentData>(ground).Atk.Value, fight.Test.Get<NonUniformScale>(ground).X);
        (float damage, float size) = Now();
        fight.Test.World.Put(fight.Hero,
            new AmplificationBarrier { ScaleRatio = 0.5f, DamageRatio = 1, RotateSpeed = 180, Length = 9, Duration = 4, Time = -1 });
        fight.Test.Tick(times: 300);
        Assert.Equal((2 * damage, 1.5f * size), Now());
    }

    [Fact]
    public void An_arc_strikes_a_creature_that_comes_back_at_once()
    {
        using WeaponFight fight = new(creatures: 0);
        WeaponDetail held = fight.Hold(WeaponFight.Find("Arc"));
        Entity creature = fight.Place(new Vector2(2, 0));
        fight.Test.Tick(times: 300);
        Assert.True(fight.Lost(creature) > 0);
        while (fight.Test.World.Get<EquipmentData>(held.WeaponEntity).Timer < 1) // soon after a volley
            fight.Test.Tick();
        fight.Move(creature, new Vector2(30, 0));
        fight.Test.Tick(times: 5);
        float before = fight.Lost(creature);
        fight.Move(creature, new Vector2(2, 0));
        fight.Test.Tick(times: 30);
        Assert.True(fight.Lost(creature) > before);
    }

    /// <summary>A boss with a single guest beside him would else stand there untouched.</summary>
    [Theory]
    [InlineData(WeaponEvoType.Basic, 3)]
    [InlineData(WeaponEvoType.Red, 2)]
    [InlineData(WeaponEvoType.Green, 7)]
    public void No_arc_hangs_idle_while_somebody_in_reach_is_free(WeaponEvoType color, int creatures)
    {
        using WeaponFight fight = new(creatures: 0);
        for (int i = 0; i < creatures; i++)
            fight.Place(EcsMath.ToVector(i * MathF.Tau / creatures) * 4);
        fight.Hold(WeaponFight.Find("Arc"), color);
        Assert.True(fight.Sees(8, () => fight.Crowd.All(one =>
            fight.Test.World.TryGet(one, out ArcGeneratorBand held) && fight.Test.World.Exists(held.Arc))));
    }

    /// <summary>It turns with the arrow, or it would lie beside those that fly to the left or right.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 0)]
    public void Who_walks_after_his_arrow_slides_on_its_ice(float x, float y)
    {
        var way = new Vector2(x, y);
        using WeaponFight fight = new(creatures: 0);
        fight.Place(way * 9);
        fight.Hold(WeaponFight.Find("Bow"), WeaponEvoType.Blue);
        Assert.True(fight.Sees<IceRoadSlotEffect>(8));
        fight.Test.Services.JoyStickValue = way;
        Assert.True(fight.Sees(1, () =>
        {
            fight.Test.Services.PlayerPosProp = fight.Spot(fight.At(fight.Hero)).XY;
            return fight.At(fight.Hero).Length() > 1.2f * fight.Test.Get<SpeedData>(fight.Hero).Value;
        }));
    }

    [Theory]
    [InlineData(WeaponEvoType.Basic)]
    [InlineData(WeaponEvoType.Purple)]
    public void Spinning_sickles_bring_what_lies_about(WeaponEvoType color)
    {
        using WeaponFight fight = new(creatures: 0);
        float reach = fight.Test.Get<EquipmentData>(fight.Hold(WeaponFight.Find("Keys"), color, "Magnet").WeaponEntity).BulletRange.Value;
        fight.Place(new Vector2(reach, 0));
        var coins = new List<Entity>();
        for (int i = 0; i < 40; i++) // in a ring out of his reach
            coins.Add(fight.Test.Create(new Coin(), new Props(), fight.Spot(EcsMath.ToVector(i * MathF.Tau / 40) * reach), new LocalToWorld()));
        fight.Test.Tick(times: 600);
        Assert.Contains(coins, coin => !fight.Test.World.Exists(coin) || fight.Test.Get<Props>(coin).Pick);
    }
}
