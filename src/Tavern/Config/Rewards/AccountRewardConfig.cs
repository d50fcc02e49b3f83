namespace Vornhald.Config;

/// <summary>What all rewards have at hand.</summary>
public abstract class AccountRewardConfig : RewardBaseConfig
{
    protected static Account Account => Account.Instance;
    protected static SpriteSheetDatabase? Sprites => Database.Get<SpriteSheetDatabase>();
}

/// <summary>A reward of which there may be more than one.</summary>
public abstract class CountedRewardConfig : AccountRewardConfig
{
    protected abstract ref int Amount { get; }

    public override int GetCount() => Amount;
    public override void AddCount(int count) => Amount += count;
    public override void Double() => Amount *= 2;
    public override bool CanAccumulate() => true;
}
