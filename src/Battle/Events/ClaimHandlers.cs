namespace Vornhald.Battle.Events;

/// <summary>All experience on the map flies to the hero.</summary>
sealed class OnClaimMagnetEventDispatcher : BaseEcsEventDispatcher<OnClaimMagnetEvent>
{
    protected override void Invoke(OnClaimMagnetEvent arg) => Battle.Frame.Find<PropsSystem>()!.CollectAllExp();
}

/// <summary>Chests open one after the other, each in a pause of its own.</summary>
sealed class OnClaimTreasureChestEventDispatcher : BaseEcsEventDispatcher<OnClaimTreasureChestEvent>
{
    protected override void Invoke(OnClaimTreasureChestEvent arg) =>
        Battle.Start(left => Battle.Services.EnemySpawn.Unpack(arg.Rarity, TimeSystem.WaitResume(left), () => Open(arg.Rarity)));

    async Task Open(Rarity rarity)
    {
        if (!Battle.Services.EnemySpawn.Start)
            return;
        await TimeSystem.PauseFor(() =>
        {
            Battle.Services.AudioEvent.StartEvent("event:/PlayerEffect/PickUp-TreasureChest");
            return Battle.Night?.Screens.OpenTreasureChest(rarity) ?? Task.CompletedTask;
        });
        if (Battle.Frame.Find<HeroGains>() is { } gains)
            gains.TreasureChestCount++;
        Battle.Services.EnemySpawn.PlayLevelUpEffect();
        Battle.Night?.Drinks.Hooks.OnOpenTreasureChest?.Invoke();
    }
}

sealed class OnCreateTreasureChestEventDispatcher : BaseEcsEventDispatcher<OnCreateTreasureChestEvent>
{
    protected override void Invoke(OnCreateTreasureChestEvent arg)
    {
        if (!arg.HideItemIndicator)
            Battle.News.ThingCame?.Invoke(arg.Entity);
    }
}

sealed class OnClaimActivityCoinEventDispatcher : BaseEcsEventDispatcher<OnClaimActivityCoinEvent>
{
    protected override void Invoke(OnClaimActivityCoinEvent arg) =>
        Battle.Gains.ActivityCoin += arg.Count;
}

sealed class OnClaimCdEventDispatcher : BaseEcsEventDispatcher<OnClaimCdEvent>
{
    protected override void Invoke(OnClaimCdEvent arg) =>
        Battle.Gains.HasCd = true;
}

sealed class OnModifyCoinEventDispatcher : BaseEcsEventDispatcher<OnModifyCoinEvent>
{
    protected override void Invoke(OnModifyCoinEvent arg) => Battle.Gains.ModifyCoinWithOutAddition(arg.Coin);
}

/// <summary>Notes the materials that the hero picks up. They belong to the player once the night is counted.</summary>
sealed class OnClaimMaterialEventDispatcher : BaseEcsEventDispatcher<OnClaimMaterialEvent>
{
    protected override void Invoke(OnClaimMaterialEvent arg) => Battle.Services.EnemySpawn.MaterialDictionary.Append(arg.MaterialGuid, arg.Count);
}
