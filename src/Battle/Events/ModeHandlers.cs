namespace Vornhald.Battle.Events;

/// <summary>In a frenzy the whole battle runs faster.</summary>
sealed class FanaticismActionEventDispatcher : BaseEcsEventDispatcher<FanaticismAction>
{
    protected override void Invoke(FanaticismAction arg)
    {
        Battle.Clock.DefaultTimeSpeed = arg.Enable ? 1.5f : 1;
        if (arg.Enable)
            Battle.Services.AudioEvent.StartEvent("event:/PlayerEffect/EnterFanaticismMode");
    }
}

/// <summary>Closes or opens ground for creatures.</summary>
sealed class ChangeGridEventDispatcher : BaseEcsEventDispatcher<ChangeGrid>
{
    protected override void Invoke(ChangeGrid arg) => Battle.Get<PathFindingGrid>().Change(arg);
}
