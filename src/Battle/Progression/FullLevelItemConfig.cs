namespace Vornhald.Battle.Progression;

/// <summary>A reward for a level when no weapon has room left.</summary>
public sealed class FullLevelItemConfig : ItemConfig
{
    [Needed] public LocalizedString Desc;
    public List<FullLevelEffect> FullLevelEffects = [];

    /// <summary>Whether it brings a wave of its own, in the place of the usual one.</summary>
    public bool HasWave => FullLevelEffects.Exists(static effect => effect is SuperImpact);

    public override void InvokeUpgrade(BattleContext battle, Entity entity, int level)
    {
        foreach (var effect in FullLevelEffects)
            effect.Invoke(battle, entity);
    }
}

/// <summary>
/// All rewards. Their order counts, for the automatic choice: the ordinary one, for a crowd, for bad wounds, for wounds, then stronger
/// forms of the first and the third.
/// </summary>
public sealed class FullLevelItemDatabase : SerializedDatabase<FullLevelItemConfig>;

public abstract class FullLevelEffect
{
    public abstract void Invoke(BattleContext battle, Entity hero);
}

public sealed class AddCoin : FullLevelEffect
{
    public int Coin;

    public override void Invoke(BattleContext battle, Entity hero) => battle.Services.EnemySpawn.FindCoins(Coin);
}

/// <summary>A stronger level-up wave. The additions are shares of the usual one.</summary>
public sealed class SuperImpact : FullLevelEffect
{
    public float RadiusAddition;
    public float DamageAddition;
    public float RepelDistanceAddition;

    public override void Invoke(BattleContext battle, Entity hero) =>
        battle.Services.EnemySpawn.PlayLevelUpEffect(RadiusAddition, DamageAddition, RepelDistanceAddition, isSupper: true);
}

public sealed class InstantHpRecovery : FullLevelEffect
{
    public float Hp;

    public override void Invoke(BattleContext battle, Entity hero) => battle.World.Get<Buf<RestoreHpEvent>>(hero).Add(new(Hp));
}

public sealed class ContinuousHpRecovery : FullLevelEffect
{
    /// <summary>Hit points regained in a second.</summary>
    public float Hp;
    public float Time;

    public override void Invoke(BattleContext battle, Entity hero) =>
        battle.World.Get<Buf<RestoreHpEvent>>(hero).Add(new(Hp, RestoreType.Continuous, Time));
}
