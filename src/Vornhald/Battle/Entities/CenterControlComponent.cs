namespace Vornhald.Battle.Entities;

/// <summary>The middle of a battle: who and where the hero is, and where the view rests.</summary>
public sealed class CenterControlComponent(World world)
{
    public World World => world;
    public Entity PlayerEntity { get; set; }
    /// <summary>Where the hero was last seen.</summary>
    public Vector2 PlayerPos { get; set; }

    /// <summary>A decoy stands in for the hero: enemies go for it.</summary>
    public bool IsSubstitute { get; set; }
    public Vector2 SubstitutePosition { get; set; }
    /// <summary>Where enemies want to go.</summary>
    public Vector2 TargetPos => IsSubstitute ? SubstitutePosition : PlayerPos;

    /// <summary>Off while the view is led elsewhere, to a boss for example.</summary>
    public bool FollowPlayer { get; set; } = true;
    /// <summary>What the camera looks at.</summary>
    public Vector2 Position { get; set; }
    /// <summary>The world has been moved around the hero by this much: the camera goes along at once.</summary>
    public event Action<Vector2>? Jumped;

    /// <summary>Once before each tick of the battle.</summary>
    public void Tick()
    {
        if (!FollowPlayer || !world.TryGet(PlayerEntity, out LocalToWorld hero))
            return;
        PlayerPos = Position = hero.Position;
    }

    public void Jump(Vector2 offset)
    {
        PlayerPos += offset;
        Position += offset;
        Jumped?.Invoke(offset);
    }
}
