namespace Vornhald.UI;

/// <summary>Something that a running battle shows, with a state of its own.</summary>
public abstract class Instrument : UIGroupBase
{
    const float Seen = -12, Hidden = 160, SlideSeconds = 0.5f;

    protected static BattleContext Battle => BattleContext.Current!;
    protected static EnemySpawnComponent Director => GameHost.Current.Stage.Director;
    protected static Entity Hero => Battle.Hero;

    public sealed override void OnUpdate()
    {
        base.OnUpdate();
        if (BattleContext.Current != null)
            Show();
    }

    /// <summary>Each frame, as long as there is a battle.</summary>
    protected virtual void Show() { }

    /// <summary>Lets the instrument come from the right edge, or go there when it isn't needed.</summary>
    protected void Slide(bool isIn, float seconds = SlideSeconds) => Transform.Slide(isIn ? Seen : Hidden, isIn, seconds).Forget();
}
