namespace Vornhald.Battle.Director;

/// <summary>In the last two minutes of a tide the water takes whoever lets himself go, however strong he is. Who can't move is spared.</summary>
sealed class Undertow(NightCourse night) : NightPart(night)
{
    const float Grace = 5;
    /// <summary>The share of his hit points that the first blow takes. Each that follows takes as much more.</summary>
    const float Share = 0.02f;

    /// <summary>Seconds since he last steered, less what a pause gave back.</summary>
    float idle;
    int blows;

    public void Tick()
    {
        if (!Night.Rounds.IsEnding || Services.Control.JoyStickValue != Vector2.Zero || Battle.IsHeroHeld() || World.Has<Dead>(Hero))
        {
            (idle, blows) = (0, 0);
            return;
        }
        if (Battle.Clock.IsPaused)
            idle = blows; // whoever reads has his hands off the keys, and time to find them again
        idle += Battle.Clock.Delta;
        if (idle < Grace + blows)
            return;
        blows++;
        World.Get<Buf<DamageEvent>>(Hero).Add(new DamageEvent
        {
            Attacker = World.Query<Boss>(typeof(Dead)).ToList().FirstOrDefault(), IgnoreDefense = true,
            Damage = Share * blows * World.Get<HPData>(Hero).Hp.MaxValue.Value,
        });
    }
}
