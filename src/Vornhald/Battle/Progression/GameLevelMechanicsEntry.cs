namespace Vornhald.Battle.Progression;

/// <summary>How much harder the creatures of a map are in a mode, and how much more the hero earns.</summary>
public sealed class GameLevelMechanicsEntry : MechanicsEntry
{
    public float HpRatio, SpeedRatio, AtkRatio, AntiRepulseForceRatio, CoinAddtionRatio, HonorAddtionRatio;

    public override void Invoke(World world, Entity hero)
    {
        ref MechanicsData mechanics = ref world.Get<MechanicsData>(hero);
        mechanics.EnemyHpAddRatio += HpRatio;
        mechanics.EnemySpeedAddRatio += SpeedRatio;
        mechanics.EnemyAtkAddRatio += AtkRatio;
        mechanics.EnemyAntiRepulseForceAddRatio += AntiRepulseForceRatio;
        ref Player player = ref world.Get<Player>(hero);
        player.CoinAddition.BasicValue += CoinAddtionRatio;
        player.PrestigeAddition.BasicValue += HonorAddtionRatio;
    }
}
