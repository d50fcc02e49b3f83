namespace Vornhald.Battle.PetsProps;

/// <summary>Plays for the hero: coins, experience, a prop, or nothing.</summary>
public sealed class SlotMachineRobotPetConfig : PetBaseConfig
{
    /// <summary>A prop that it may win.</summary>
    public sealed class PropWeight
    {
        public Guid Value;
        public int Weight;
    }

    /// <summary>Experience that it may win, as a part of what the next level takes.</summary>
    public sealed class ExpWeight
    {
        public float Share;
        public int Weight;
    }

    // These lists go by the pet's level.
    public List<float> CoinProbability = [], ExpProbability = [];
    public GhostWitchBuffValue PropProbability = new();

    /// <summary>Fewest and most coins.</summary>
    public Int2 CoinRange;
    public List<ExpWeight> ExpPercentageList = [];
    public List<PropWeight> PropWeights = [];

    /// <summary>The reels turn as long as its skill takes, then it pays.</summary>
    public override void SkillInvoke(BattleContext battle, Entity pet) => battle.Start(async left =>
    {
        Vector2 place = battle.World.Get<Translation>(pet).XY;
        var (won, pay) = Spin(battle);
        battle.World.Put(pet, new SlotMachineRobotItem { Type = won });
        Say(battle, pet, won switch
        {
            SlotMachineRobotItemType.Coin => SpriteSheetParticleValue.Coin,
            SlotMachineRobotItemType.Exp => SpriteSheetParticleValue.Exp2,
            SlotMachineRobotItemType.Prop => SpriteSheetParticleValue.AirDrop,
            _ => SpriteSheetParticleValue.PetNothing,
        }, SkillTime[Level]);
        if (won == SlotMachineRobotItemType.None)
            return;
        await CustomTask.Delay(TimeSpan.FromSeconds(SkillTime[Level]), left);
        ShowSkill(battle, place, 1, SkillTime[Level]);
        pay(place);
    });

    (SlotMachineRobotItemType, Action<Vector2> Pay) Spin(BattleContext battle)
    {
        float coins = CoinProbability[Level], exp = ExpProbability[Level], prop = PropProbability.Value(Level);
        float drawn = battle.World.Random.NextFloat(Math.Max(coins + exp + prop, 1)), more = 1 + battle.Get<StagePets>().GhostWitchBuffRatio;
        if (drawn < coins)
            return (SlotMachineRobotItemType.Coin, place => PayCoins(battle, place, more));
        if (drawn < coins + exp)
        {
            var gains = battle.Gains;
            float share = Weighted.Pick(ExpPercentageList, static exp => exp.Weight, ref battle.World.Random)?.Share ?? 0;
            float won = more * share * gains.LevelUpNeed(gains.Level + 1);
            return (SlotMachineRobotItemType.Exp, place => PayExp(battle, place, won));
        }
        return drawn < coins + exp + prop ? (SlotMachineRobotItemType.Prop, place => PayProp(battle, place)) : (SlotMachineRobotItemType.None, static _ => { });
    }

    void PayCoins(BattleContext battle, Vector2 place, float more)
    {
        ref Rng random = ref battle.World.Random;
        for (float left = random.NextFloat(CoinRange.X * more, CoinRange.Y * more); left > 0; left--)
        {
            Vector2 beside = place + new Vector2(random.NextFloat(), random.NextFloat());
            battle.Particles.CreatePickup(battle.World, SpriteSheetParticleValue.Coin, beside, new Coin { Count = 1 }, Pickup.CoinScale);
        }
    }

    static void PayExp(BattleContext battle, Vector2 place, float won)
    {
        if (won > 0)
            battle.Particles.CreatePickup(battle.World, Pickup.Gem(won), place, new Exp { Count = won });
    }

    /// <summary>A hero who can't walk gets it where he stands.</summary>
    void PayProp(BattleContext battle, Vector2 place)
    {
        var hero = battle.Services.CenterControlComponent;
        if (Weighted.Pick(PropWeights, static prop => prop.Weight, ref battle.World.Random) is { } won && Content.Props.Find(won.Value) is { } prop)
            prop.Create(battle, new AirDropData(prop.Guid, AirDropFrom.Pet), battle.World.Has<StillState>(hero.GetPlayerEntity) ? hero.PlayerPosProp : place);
    }
}
