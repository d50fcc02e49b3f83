namespace Vornhald.Battle.Director;

/// <summary>In the last two minutes of a tide the water takes whoever lets himself go, however strong he is. Who can't move is spared.</summary>
sealed class Undertow(NightCourse night) : NightPart(night)
{
    const float Grace = 5, NewLife = -1;
    /// <summary>The share of his hit points that the first blow takes. Each that follows takes as much more.</summary>
    const float Share = 0.02f;

    /// <summary>Seconds since he last steered, less what a pause gave back.</summary>
    float idle;
    int blows;
    /// <summary>Whether it has him, or had him when he fell.</summary>
    public bool HasHim => blows > 0;

    public void Tick()
    {
        if (World.Has<Dead>(Hero))
            idle = NewLife;
        else if (idle == NewLife || !Night.Rounds.IsEnding || Services.Control.JoyStickValue != Vector2.Zero || Battle.IsHeroHeld())
            (idle, blows) = (0, 0);
        else
            Pull();
    }

    void Pull()
    {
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
