namespace Vornhald.Battle.Progression;

/// <summary>What a new level brings once there is no room left on any weapon.</summary>
sealed class FullLevelChoice(HeroGains gains, BattleContext battle) : GainsPart(gains, battle)
{
    // Places in the list of rewards.
    const int Ordinary = 0, ForCrowd = 1, ForBadWounds = 2, ForWounds = 3, BetterOrdinary = 4, BetterForBadWounds = 5;
    const float BadlyHurt = 0.3f, Hurt = 0.6f, CrowdRadius = 2.5f;
    const int Crowd = 4;

    /// <summary>What he took last.</summary>
    FullLevelItemConfig? last;
    public int Taken { get; private set; }

    /// <summary>What suits him now comes first, and what he has just had doesn't come again. Influence brings better rewards.</summary>
    public IEnumerable<FullLevelItemConfig> Offers
    {
        get
        {
            int influence = Gains.Influence, best = GetFullLevelRewardSmartChoice(influence);
            int[] places = [influence > 0 ? BetterOrdinary : Ordinary, ForCrowd, ForWounds, influence > 1 ? BetterForBadWounds : ForBadWounds];
            List<FullLevelItemConfig> all = Database.Get<FullLevelItemDatabase>().Values;
            return places.Where(place => place < all.Count).OrderByDescending(place => place == best).Select(place => all[place])
                .Where(reward => reward != last);
        }
    }

    public void Take(FullLevelItemConfig reward)
    {
        (last, Taken) = (reward, Taken + 1);
        reward.InvokeUpgrade(Battle, Hero, 0);
    }

    /// <summary>The player has had enough of choosing: the game picks what suits him.</summary>
    public bool IsChosenByGame { get; set; }

    /// <summary>Gives the hero the reward that suits him now.</summary>
    /// <returns>Its place in the list of rewards.</returns>
    public int SmartChoiceLogic()
    {
        int index = GetFullLevelRewardSmartChoice(Gains.Influence);
        FullLevelItemConfig? reward = Database.Get<FullLevelItemDatabase>().Values.ElementAtOrDefault(index);
        if (reward != null)
        {
            Take(reward);
            Battle.Night?.Scenes.ShowFullLevelUpRewardTip(reward);
        }
        if (reward is not { HasWave: true })
            Services.EnemySpawn.PlayLevelUpEffect();
        return index;
    }

    /// <summary>Wounds come first, then a crowd around him. Influence brings better rewards.</summary>
    int GetFullLevelRewardSmartChoice(int influence)
    {
        if (World.TryGet(Hero, out HPData hp))
        {
            if (hp.Hp.FillAmount <= BadlyHurt)
                return influence < 2 ? ForBadWounds : BetterForBadWounds;
            if ((hp.Hp.CurrentValue + HealingToCome()) / hp.Hp.MaxValue.Value <= Hurt)
                return ForWounds;
        }
        int near = -1; // himself
        foreach (ref readonly QuadrantData _ in Battle.Get<Quadrants>().Units.Near(Services.CenterControlComponent.PlayerPosProp, CrowdRadius))
            near++;
        return near > Crowd ? ForCrowd : influence < 1 ? Ordinary : BetterOrdinary;
    }

    float HealingToCome()
    {
        float sum = 0;
        foreach (RestoreHpEvent healing in World.Get<Buf<RestoreHpEvent>>(Hero).Span)
        {
            if (healing.RestoreType == RestoreType.Continuous)
                sum += healing.Value * healing.Timer;
        }
        return sum;
    }
}
