namespace Vornhald.Battle.Entities;

/// <summary>
/// The middle of a battle: who and where the hero is, and where the view rests. It lives for the whole run of the game;
/// between battles there is no hero.
/// </summary>
public sealed class CenterControlComponent : ICenterControlComponent
{
    World? world;

    public Entity PlayerEntity { get; set; }
    /// <summary>Where the hero was last seen.</summary>
    public Vector2 PlayerPos { get; set; }

    /// <summary>A decoy stands in for the hero: enemies go for it.</summary>
    public bool IsSubstitute { get; set; }
    public Vector2 SubstitutePosition { get; set; }

    /// <summary>Whether the view follows the hero; off while it is led elsewhere, to a boss for example.</summary>
    public bool FollowPlayer { get; set; } = true;
    /// <summary>What the camera looks at.</summary>
    public Vector2 Position { get; set; }

    public float Coin => BattleContext.Current?.PlayerControlSystem?.Coin ?? 0;
    /// <summary>Counts the forms that are open. Null where there are no screens.</summary>
    public Func<int>? CountOpenForms { get; init; }
    public int GetOpeningFormCount() => CountOpenForms?.Invoke() ?? 0;

    Vector2 ICenterControlComponent.PlayerPosProp { get => PlayerPos; set => PlayerPos = value; }
    Entity ICenterControlComponent.GetPlayerEntity { get => PlayerEntity; set => PlayerEntity = value; }
    Vector2 ICenterControlComponent.SubstitutePositionProp { get => SubstitutePosition; set => SubstitutePosition = value; }
    bool ICenterControlComponent.IsSubstituteProp { get => IsSubstitute; set => IsSubstitute = value; }

    /// <summary>A battle begins. Its hero comes later.</summary>
    public void Enter(World battleWorld)
    {
        Leave();
        world = battleWorld;
    }

    public void Leave()
    {
        world = null;
        PlayerEntity = Entity.Null;
        PlayerPos = SubstitutePosition = Position = Vector2.Zero;
        IsSubstitute = false;
        FollowPlayer = true;
    }

    /// <summary>Follows the hero. It is called once before each tick of the battle.</summary>
    public void Tick()
    {
        if (world?.TryGet(PlayerEntity, out LocalToWorld hero) != true)
            return;
        PlayerPos = hero.Position; // the fight may go on meanwhile
        if (FollowPlayer)
            Position = PlayerPos;
    }
}
