namespace Vornhald.Battle.Events;

/// <summary>An arrow leads to the cart, and lights show where it came from and where it goes.</summary>
sealed class OnCreateColdCarEventDispatcher : BaseEcsEventDispatcher<OnCreateColdCarEvent>
{
    const float Size = 3;

    protected override void Invoke(OnCreateColdCarEvent arg)
    {
        Battle.News.ThingCame?.Invoke(arg.Entity);
        foreach (var place in (ReadOnlySpan<Vector2>)[arg.StartPos, arg.EndPos])
        {
            var light = Battle.Particles.Create(new(SpriteSheetParticleValue.PropLight)
            {
                Position = new(place, 0), Scale = new(Size), LifeTime = MathUtility.Infinity,
            });
            Battle.World.Put(light, new EscortLight { Cart = arg.Entity });
        }
    }
}

sealed class OnColdCarSuccessEventDispatcher : BaseEcsEventDispatcher<OnColdCarSuccessEvent>
{
    protected override void Invoke(OnColdCarSuccessEvent arg) => EscortLight.End(Battle, isSaved: true);
}

sealed class OnColdCarFailedEventDispatcher : BaseEcsEventDispatcher<OnColdCarFailedEvent>
{
    protected override void Invoke(OnColdCarFailedEvent arg) => EscortLight.End(Battle, isSaved: false);
}

/// <summary>Marks an end of the cart's way.</summary>
struct EscortLight
{
    public Entity Cart;

    public static void End(BattleContext battle, bool isSaved)
    {
        List<Entity> onTheirWay = battle.World.Query<GetHurtByEnemyCollision>(typeof(Dead), typeof(Destroy)).ToList(); // a drink may have sent two
        foreach (var light in battle.World.Query<EscortLight>(typeof(Destroy)).ToList())
        {
            if (!onTheirWay.Contains(battle.World.Get<EscortLight>(light).Cart))
                battle.World.Add<Destroy>(light);
        }
        battle.News.EscortEnded?.Invoke(isSaved);
    }
}
