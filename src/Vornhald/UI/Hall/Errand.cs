namespace Vornhald.UI;

/// <summary>Where a sign has sent the hero, and his way there.</summary>
sealed class Errand(CharacterControl walker, Func<Vector2, bool> isTaken)
{
    /// <summary>How near to a place the hero can use it: from wherever he stands against a board, too.</summary>
    public const float Reach = 205;
    /// <summary>Half of the hero's width.</summary>
    public const float Shoulder = 40;
    /// <summary>Whoever follows a sign hurries.</summary>
    const float Hurry = 2.2f;
    const float Ahead = 24, Patience = 0.4f;

    (Vector2 To, TouchFunction? Function)? goal;
    int side = 1;
    /// <summary>How near he has come to where he goes next, and for how long he hasn't come nearer.</summary>
    (Vector2 To, float Left, float Seconds) nearest;

    public bool IsOn => goal != null;

    /// <summary>Whoever presses a sign twice doesn't want to wait for him.</summary>
    public void Begin(Vector2 to, TouchFunction? function = null)
    {
        bool isAskedAgain = function != null && goal?.Function == function;
        (goal, nearest) = (isAskedAgain ? null : (to, function), default);
        if (isAskedAgain)
            HallUIForm.OnClickFunction(function!);
    }

    /// <summary>Opens at once what he is on his way to. False when he isn't.</summary>
    public bool Finish()
    {
        if (goal is not { Function: { } function } way)
            return false;
        Begin(way.To, function);
        return true;
    }

    public void End() => goal = null;

    public void Walk() => walker.Walk(Around(Way()));

    Vector2 Way()
    {
        if (goal is not { } way)
            return Vector2.Zero;
        bool isElsewhere = (walker.Place.Y < HallFloor.Doorstep.Y) != (way.To.Y < HallFloor.Doorstep.Y);
        Vector2 to = isElsewhere ? HallFloor.Doorstep with { Y = Math.Sign(way.To.Y - walker.Place.Y) * 100 } : way.To, left = to - walker.Place;
        nearest = to != nearest.To || left.Length() < nearest.Left - Ahead ? (to, left.Length(), 0) : nearest with { Seconds = nearest.Seconds + Time.Delta };
        bool isThere = way.Function != null && left.Length() < Reach && isTaken(walker.Place + Vector2.Normalize(left) * Shoulder);
        if (left.Length() > 30 && !isThere)
            return Vector2.Normalize(left) * Math.Min(Hurry, walker.PaceFor(left.Length())); // not past it in one long frame
        Vector2 before = walker.Place;
        for (int step = 0; isThere && step < Reach && isTaken(before); step += 10)
            before = HallFloor.Step(before, before - Vector2.Normalize(left) * 10, walker.Room.West, walker.Room.East);
        walker.Place = before; // where a long frame has carried him onto it
        End();
        if (way.Function != null)
            HallUIForm.OnClickFunction(way.Function);
        return Vector2.Zero;
    }

    /// <summary>
    /// Leads the hero round those who stand in his way, on the side where he has begun, and through them where that leads nowhere.
    /// </summary>
    Vector2 Around(Vector2 direction)
    {
        if (direction == Vector2.Zero || nearest.Seconds > Patience || isTaken(walker.Place))
            return direction;
        foreach (int turn in (int[])[0, 1, 2, 3, 4, -1, -2, -3, -4])
        {
            Vector2 aside = direction.Rotate(turn * side * MathF.PI / 6), next = walker.Place + Vector2.Normalize(aside) * Ahead;
            if (isTaken(next) || turn != 0 && Vector2.Distance(HallFloor.Step(walker.Place, next, walker.Room.West, walker.Room.East), next) > Ahead / 2)
                continue;
            side = turn < 0 ? -side : side;
            return aside;
        }
        return direction;
    }
}
