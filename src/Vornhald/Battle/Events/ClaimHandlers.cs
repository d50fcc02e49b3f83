namespace Vornhald.Battle.Events;

/// <summary>All experience on the map flies to the hero.</summary>
sealed class OnClaimMagnetEventDispatcher : BaseEcsEventDispatcher<OnClaimMagnetEvent>
{
    protected override void Invoke(OnClaimMagnetEvent arg) => Battle.Frame.Find<PropsSystem>()!.CollectAllExp();
}

/// <summary>Chests open one after the other, each in a pause of its own.</summary>
sealed class OnClaimTreasureChestEventDispatcher : BaseEcsEventDispatcher<OnClaimTreasureChestEvent>
{
    protected override void Invoke(OnClaimTreasureChestEvent arg) => Battle.Start(left => Open(arg.Rarity, left));

    async Task Open(Rarity rarity, CancellationToken left)
    {
        await TimeSystem.WaitResume(left);
        var director = Battle.Services.EnemySpawn;
        if (!director.Start)
            return;
        TimeSystem.Pause();
        try
        {
            Battle.Services.AudioEvent.StartEvent("event:/PlayerEffect/PickUp-TreasureChest");
            await director.OpenTreasureChest(rarity);
        }
        finally
        {
            TimeSystem.TryResume();
        }
        director.PlayLevelUpEffect(0, 0, 0, false);
    }
}

sealed class OnCreateTreasureChestEventDispatcher : BaseEcsEventDispatcher<OnCreateTreasureChestEvent>
{
    protected override void Invoke(OnCreateTreasureChestEvent arg)
    {
        if (!arg.HideItemIndicator)
            CoreMain.SendUIMessage(UIMessageKey.CreateItemIndicator, arg.Entity);
    }
}
