namespace Vornhald.Battle.Progression;

/// <summary>How much harder the creatures of a map are in a mode, and how much more the hero earns.</summary>
public sealed class GameLevelMechanicsEntry : MechanicsEntry
{
    public float HpRatio, SpeedRatio, AtkRatio, AntiRepulseForceRatio, CoinAddtionRatio, HonorAddtionRatio;

    public override void Invoke(BattleContext battle, Entity hero)
    {
        ref MechanicsData mechanics = ref battle.World.Get<MechanicsData>(hero);
        mechanics.EnemyHpAddRatio = Percent.More(mechanics.EnemyHpAddRatio, HpRatio);
        mechanics.EnemySpeedAddRatio = Percent.More(mechanics.EnemySpeedAddRatio, SpeedRatio);
        mechanics.EnemyAtkAddRatio = Percent.More(mechanics.EnemyAtkAddRatio, AtkRatio);
        mechanics.EnemyAntiRepulseForceAddRatio = Percent.More(mechanics.EnemyAntiRepulseForceAddRatio, AntiRepulseForceRatio);
        ref Player player = ref battle.World.Get<Player>(hero);
        player.CoinAddition.BasicValue += CoinAddtionRatio;
        player.PrestigeAddition.BasicValue += HonorAddtionRatio;
    }
}
