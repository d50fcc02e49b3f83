namespace Vornhald.Battle.Movement;

// This part is for the main thread: it changes all creatures at once.
sealed partial class EnemyControlSystem
{
    Query fighting = null!, templates = null!;

    protected override void OnCreate()
    {
        fighting = World.Query<Enemy>(typeof(Dead), typeof(Destroy));
        templates = World.Query<Enemy, Prefab>();
    }

    /// <summary>The hero strikes everybody who fights.</summary>
    public void TakeDamageToAllEnemy(float damage)
    {
        foreach (Entity enemy in fighting.ToList())
            World.Get<Buf<DamageEvent>>(enemy).Add(new DamageEvent { Attacker = Services.CenterControlComponent.GetPlayerEntity, Damage = damage });
    }

    /// <summary>Draws everybody to the hero, or pushes them off, the harder the further off they are.</summary>
    public void ForceEventToAllEnemy(float value, bool isReverse)
    {
        Vector2 hero = Services.CenterControlComponent.PlayerPosProp;
        foreach (Entity enemy in fighting.ToList())
        {
            Vector2 toHero = hero - World.Get<LocalToWorld>(enemy).Position;
            World.Get<Buf<ForceEvent>>(enemy).Add(new ForceEvent(value, isReverse ? -toHero : toHero));
        }
    }

    /// <summary>Keeps this kind of buff from whoever comes from now on.</summary>
    public void SetEnemiesIgnoreImmuneBuff(ComponentType buff)
    {
        foreach (Entity template in templates.ToList())
        {
            World.Add<Buf<ImmuneBuffData>>(template);
            ref Buf<ImmuneBuffData> immunities = ref World.Get<Buf<ImmuneBuffData>>(template);
            if (!immunities.Span.ToArray().Any(immunity => immunity.BuffType == buff && immunity.Probability == 1))
                immunities.Add(new ImmuneBuffData(buff, 1));
        }
    }

    /// <summary>Makes whoever comes from now on stronger by these shares.</summary>
    public void EnemyAdjust(float hpValue, float speedValue, float atkValue, float antiRepulseValue)
    {
        foreach (Entity template in templates.ToList())
        {
            World.Get<DefenseData>(template).AntiRepulseForce *= 1 + antiRepulseValue;
            if (Services.EnemySpawn.EndlessLoopRound > 0 && World.Has<EndlessEnemy>(template)) // it has yet to grow, and would leave these behind
            {
                ref EndlessEnemy endless = ref World.Get<EndlessEnemy>(template);
                (endless.MoreHp, endless.MoreSpeed, endless.MoreAtk) = (endless.MoreHp + hpValue, endless.MoreSpeed + speedValue, endless.MoreAtk + atkValue);
                continue;
            }
            ref HPData hp = ref World.Get<HPData>(template);
            hp.ModifyMaxValue(ratio: true, Percent.More(hp.Hp.MaxValue.Ratio, hpValue) - hp.Hp.MaxValue.Ratio);
            hp.Hp.Reset();
            World.Get<SpeedData>(template).FixValue.Ratio += speedValue;
            World.Get<AttackData>(template).Atk *= 1 + atkValue;
        }
    }
}
