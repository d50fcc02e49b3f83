/*
 * Checks, for each weapon and each form it can take, that no suitable part leaves a simulated
 * fight unchanged. The test plays one fight without a part and one with it, both from the same
 * script, and compares them tick by tick. Course sets up such a fight and boils every tick down to
 * one number, played only when asked for and then kept. The numbers are compared exactly, so the
 * test relies on two fights with the same setup playing out alike.
 */
using Vornhald.PlayerData;

namespace Tests.Battle.Weapons;

/// <summary>
/// A part that is on offer does something for whatever the weapon has become. Else it is to name those colours in its
/// "NotApplicableWeaponEvoTypes", or has to be mended.
/// </summary>
public sealed class PartUseTests
{
    /// <summary>
    /// In seconds of battle; divided by the clock's tick it gives the number of ticks compared. The
    /// comparison stops at the first tick that differs.
    /// </summary>
    const float Patience = 60; // only who is idle needs all of it
    /// <summary>
    /// Found by reflection, so a new buff struct in that assembly is watched without a change here.
    /// </summary>
    static readonly Type[] statuses =
        [.. typeof(BattleSystem).Assembly.GetTypes().Where(static type => type.IsValueType && typeof(IBuffData).IsAssignableFrom(type))];

    /// <summary>
    /// Basic is listed for every weapon, another colour only where the weapon has a super equipment
    /// config for it.
    /// </summary>
    public static TheoryData<string, WeaponEvoType> Forms =>
        [.. Content.Load<WeaponDatabase>().Values.SelectMany(static weapon => Enum.GetValues<WeaponEvoType>()
        .Where(colour => colour == WeaponEvoType.Basic || weapon.GetSuperEquipmentConfig(colour) != null).Select(colour => (weapon.Name.Subject, colour)))];

    [Theory, MemberData(nameof(Forms))]
    public void Whatever_is_on_offer_is_of_use(string name, WeaponEvoType colour)
    {
        WeaponConfig weapon = WeaponFight.Find(name);
        PartConfig[] idle = [.. weapon.OverseasPartConfigs.Where(part => part.Suits(colour))];
        // A part is cleared by a difference in either fight: only those still idle after the
        // crowded one go on to the open one.
        foreach (bool isCrowded in (bool[])[true, false]) // some need room
        {
            using var without = new Course(weapon, colour, null, isCrowded);
            // The spread runs the filter at once, while the shared fight is still undisposed. That
            // fight advances only as far as the most patient comparison needs.
            idle = [.. idle.Where(part =>
            {
                using var with = new Course(weapon, colour, part, isCrowded);
                return Enumerable.Range(0, (int)(Patience / BattleClock.Tick)).All(tick => with[tick] == without[tick]);
            })];
        }
        Assert.Empty(idle.Select(static part => part.Name.Key));
    }

    /// <summary>
    /// A fight in which all happens that a part may wait for: the hero walks, stands and is hurt, creatures come near, fall and
    /// are struck again, and things lie about. It goes on as far as somebody asks.
    /// </summary>
    sealed class Course : IDisposable
    {
        /// <summary>
        /// Counted in ticks, not seconds.
        /// </summary>
        const int FrenzyAt = 400;
        const float Weak = 20;
        readonly WeaponFight fight;
        readonly bool isCrowded;
        readonly List<double> sums = [];
        readonly Query[] afflicted, pickups;

        public Course(WeaponConfig weapon, WeaponEvoType colour, PartConfig? part, bool isCrowded)
        {
            this.isCrowded = isCrowded;
            fight = new WeaponFight(isCrowded ? 40 : 0);
            // The open fight gets eight creatures, their factors growing from 6 to 16.5.
            for (int i = 0; i < 8 && !isCrowded; i++)
                fight.Place(EcsMath.ToVector(i) * (6 + 1.5f * i));
            World world = fight.Test.World;
            // Requiring Enemy as well keeps a status on the hero alone out of these counts.
            afflicted = [.. statuses.Select(status => world.Query([status, typeof(Enemy)]))];
            pickups = [world.Query<Exp>(), world.Query<Coin>()];
            for (int i = 0; i < 30; i++)
            {
                Vector2 place = EcsMath.ToVector(i) * (3 + i * 0.4f);
                fight.Test.Battle.Particles.CreatePickup(world, new ParticleParam((int)SpriteSheetParticleValue.Exp1), fight.Spot(place).XY,
                    new Exp { Count = 1 });
                fight.Test.Battle.Particles.CreatePickup(world, new ParticleParam((int)SpriteSheetParticleValue.Coin), fight.Spot(-place).XY,
                    new Coin { Count = 1 });
            }
            WeaponDetail held = fight.Gains.GetWeapon(weapon);
            // The part it resonates with goes in first, so that the pair is complete.
            if (part?.Resonator is { } pair)
                Put(weapon.FindPart(pair.Value.PartGuid)!);
            if (part != null)
                Put(part);
            fight.Gains.EvoWeapon(held, colour);
            fight.Test.Battle.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt = 1000;

            void Put(PartConfig one) => fight.Gains.AddPartItem(held, new WeaponPart(one));
        }

        /// <summary>All that matters to a player, as one number.</summary>
        public double this[int tick]
        {
            get
            {
                // Go adds exactly one sum, so ticks are played once, in order, and a later read
                // comes from the list.
                while (sums.Count <= tick)
                    Go(sums.Count);
                return sums[tick];
            }
        }

        void Go(int tick)
        {
            float time = tick * BattleClock.Tick;
            TestServices services = fight.Test.Services;
            // He steers out of the crowd and back again, so that he meets a few and many.
            services.JoyStickValue = (time % 13) switch
            {
                < 2 => default,
                < 4 => EcsMath.ToVector(time * 3),
                < 6 => time % 1.2f < 0.6f ? Vector2.UnitX : -Vector2.UnitX,
                < 9.5f => Vector2.UnitX,
                _ => -Vector2.UnitX,
            };
            // While he stands still, the last direction walked is kept.
            if (services.JoyStickValue != default)
                services.LastJoyStickValue = services.JoyStickValue;
            if (tick == FrenzyAt)
                fight.Test.World.Put(fight.Hero, new FanaticismStatus(30));
            // Starts at tick 0, so the crowd must already hold a creature by then.
            if (tick % 100 == 0)
                fight.Test.Get<Buf<DamageEvent>>(fight.Hero).Add(new DamageEvent { Damage = 1, Attacker = fight.Crowd[0] });
            Vector2 hero = fight.At(fight.Hero);
            // The distance cycles through 2, 4, 6, 8 and 10, and every second newcomer is elite:
            // tick 90 gives 2 + 3 * 2 = 8, not elite.
            if (tick % 30 == 0 && isCrowded)
                Come(hero, EcsMath.ToVector(tick), 2 + tick / 30 % 5 * 2, isElite: tick % 60 == 0);
            fight.Test.Tick();
            HPData health = fight.Test.Get<HPData>(fight.Hero);
            // The hero's position was read before the tick, so a move shows in the next sum;
            // health and coins are read after it.
            double sum = fight.Shots.Count() + hero.X + 2 * hero.Y + health.Hp.CurrentValue + health.CurTmpHp + services.Coin
                + fight.Test.Get<FanaticismData>(fight.Hero).Value;
            for (int i = 0; i < fight.Crowd.Count; i++)
            {
                Entity creature = fight.Crowd[i];
                if (fight.Test.World.TryGet(creature, out Translation place))
                    sum += place.X;
                // Weighted by place in the crowd, so that the same damage on another creature
                // changes the sum: 5 lost counts 5 for the first, 15 for the third.
                sum += (i + 1) * (double)fight.Lost(creature);
                if (fight.Test.World.TryGet(creature, out Buf<ForceEvent> pushes))
                {
                    foreach (ForceEvent push in pushes.Span)
                        sum += push.Value;
                }
            }
            foreach (Query query in afflicted.Concat(pickups))
                sum += query.Count;
            sums.Add(sum);
        }

        /// <summary>Somebody who can be pushed, and falls soon.</summary>
        void Come(Vector2 hero, Vector2 way, float distance, bool isElite)
        {
            Entity creature = fight.Place(hero + way * distance, hp: Weak);
            fight.Test.Get<Enemy>(creature).Elite = isElite;
            fight.Test.Get<DefenseData>(creature).AntiRepulseForce = 0;
            fight.Test.Get<SpeedData>(creature).BasicValue = 2;
            // Faces back towards the hero, as it stands out from him along the given way.
            fight.Test.Get<DirectionData>(creature).Value = -way;
            fight.Test.World.Put(creature, new NonUniformScale(1));
        }

        public void Dispose() => fight.Dispose();
    }
}
