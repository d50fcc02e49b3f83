namespace Vornhald.Battle.Progression;

/// <summary>What a new level brings once there is no room left on any weapon.</summary>
sealed class FullLevelChoice(HeroGains gains, BattleContext battle) : GainsPart(gains, battle)
{
    // Places in the list of rewards.
    const int Ordinary = 0, ForCrowd = 1, ForBadWounds = 2, ForWounds = 3, BetterOrdinary = 4, BetterForBadWounds = 5;
    const float BadlyHurt = 0.3f, Hurt = 0.6f, CrowdRadius = 2.5f;
    const int Crowd = 4;

    /// <summary>The player has had enough of choosing: the game picks what suits him.</summary>
    public bool IsChosenByGame { get; set; }

    /// <summary>Gives the hero the reward that suits him now.</summary>
    /// <returns>Its place in the list of rewards.</returns>
    public int SmartChoiceLogic()
    {
        int influence = World.Has<FanaticismStatus>(Hero) ? Math.Clamp(Battle.Loadout.Rank, 0, 2) : 0;
        int index = GetFullLevelRewardSmartChoice(influence);
        if (Database.Get<FullLevelItemDatabase>().Values.ElementAtOrDefault(index) is { } reward)
        {
            reward.InvokeUpgrade(Battle, Hero, 0);
            Battle.Night?.Scenes.ShowFullLevelUpRewardTip(reward);
        }
        if (index != ForCrowd) // which brings a wave of its own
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
