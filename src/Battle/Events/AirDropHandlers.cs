namespace Vornhald.Battle.Events;

sealed class OnCreateAirDropEventDispatcher : BaseEcsEventDispatcher<OnCreateAirDropEvent>
{
    protected override void Invoke(OnCreateAirDropEvent arg) =>
        Battle.News.ThingCame?.Invoke(arg.Entity);
}

/// <summary>The crate bursts, and its content lies there.</summary>
sealed class OnOpenAirDropEventDispatcher : BaseEcsEventDispatcher<OnOpenAirDropEvent>
{
    protected override void Invoke(OnOpenAirDropEvent arg)
    {
        if (arg.AirDropData.From == AirDropFrom.Bartending)
            Battle.Night?.Drinks.Hooks.OnOpenAirDrop?.Invoke(arg);
        if (Content.Props.Find(arg.AirDropData.Guid) is not { } prop)
            return;
        Battle.Particles.Create(new(SpriteSheetParticleValue.ObstaclesDestroy) { Position = arg.Pos });
        var pickup = prop.Create(Battle, arg.AirDropData, new(arg.Pos.X, arg.Pos.Y));
        Battle.News.ThingCame?.Invoke(pickup);
    }
}

sealed class OnClaimAirDropPropsEventDispatcher : BaseEcsEventDispatcher<OnClaimAirDropPropsEvent>
{
    protected override void Invoke(OnClaimAirDropPropsEvent arg)
    {
        Battle.Services.AudioEvent.StartEvent("event:/PlayerEffect/PickUp-Prop");
        var drops = Battle.Frame.Find<Crates>()!;
        if (Content.Props.Find(arg.AirDropData.Guid) is { } prop)
            drops.Use(prop, new(arg.Pos.X, arg.Pos.Y));
        drops.CreatePropList.Remove(arg.AirDropData);
        drops.UsedPropList.Add(arg.AirDropData);
    }
}

/// <summary>The chip is done: pauses are as long as ever, and at first nobody fires at all.</summary>
sealed class OverloadChipColdDownEventDispatcher : BaseEcsEventDispatcher<OverloadChipColdDownEvent>
{
    protected override void Invoke(OverloadChipColdDownEvent arg)
    {
        if (Battle.World.TryGet(Battle.Hero, out OverloadChipPropState chip))
            Battle.Gains.EndBoost(chip.Haste);
        Battle.Get<WeaponControl>().EnableGenerateJob &= !chip.ColdState; // he may have taken the next one in this very moment
    }
}

sealed class OverloadChipCooledEventDispatcher : BaseEcsEventDispatcher<OverloadChipCooledEvent>
{
    protected override void Invoke(OverloadChipCooledEvent arg) => Battle.Get<WeaponControl>().GoOn(Battle);
}
