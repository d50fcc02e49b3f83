namespace Vornhald.Battle.Buffs;

/// <summary>Decides for the rest of the battle who gets the coins: the hero, or his word blade.</summary>
public sealed class CoinPropJudge : DirectVariable
{
    /// <summary>Whether coins go to the hero; if not, to his word blade.</summary>
    public bool Value;

    public override void AddBuff(World world, Entity entity) =>
        BattleContext.Current?.Frame.Find<PropsSystem>()?.CoinDropJudge = Value;
}
