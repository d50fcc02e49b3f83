namespace Vornhald.Battle.Movement;

/// <summary>
/// Parts the velocities that lead to a collision from those that don't: the latter lie to the left of the direction.
/// A handful of such lines is solved for the permitted velocity nearest to a wish.
/// </summary>
readonly record struct ORCALine(Vector2 Pos, Vector2 Dir)
{
    const float Epsilon = 0.00001f;

    static float Det(Vector2 p, Vector2 q) => p.X * q.Y - p.Y * q.X;

    /// <summary>How far a velocity lies on the wrong side.</summary>
    float Violation(Vector2 velocity) => Det(Dir, Pos - velocity);

    /// <summary>The agent's own share of the correction. The neighbour does the other half, unless it is too great for that.</summary>
    public static ORCALine Between(in ORCAAgent agent, in ORCAAgent other, float deltaTime)
    {
        float share = other.IsGreat && !agent.IsGreat ? 1 : 0.5f;
        Vector2 relative = other.Position - agent.Position, velocity = agent.Velocity - other.Velocity;
        float squaredDistance = relative.LengthSquared(), radius = agent.Radius + other.Radius;
        if (squaredDistance <= radius * radius)
            return AlongCircle(agent, velocity - relative / deltaTime, radius / deltaTime, share);

        Vector2 w = velocity - relative / agent.TimeHorizon;
        float toward = Vector2.Dot(w, relative);
        if (toward < 0 && toward * toward > radius * radius * w.LengthSquared())
            return AlongCircle(agent, w, radius / agent.TimeHorizon, share);

        float leg = MathF.Sqrt(squaredDistance - radius * radius);
        Vector2 direction = Det(relative, w) > 0
            ? new Vector2(relative.X * leg - relative.Y * radius, relative.X * radius + relative.Y * leg)
            : -new Vector2(relative.X * leg + relative.Y * radius, -relative.X * radius + relative.Y * leg);
        direction /= squaredDistance;
        return new ORCALine(agent.Velocity + (Vector2.Dot(velocity, direction) * direction - velocity) * share, direction);
    }

    static ORCALine AlongCircle(in ORCAAgent agent, Vector2 w, float radius, float share)
    {
        float length = w.Length();
        Vector2 outwards = length > 0 ? w / length : Vector2.UnitX; // exactly on one another: any way out will do
        return new ORCALine(agent.Velocity + (radius - length) * share * outwards, new Vector2(outwards.Y, -outwards.X));
    }

    /// <summary>The velocity within the speed limit that keeps to the lines, or violates them least.</summary>
    public static Vector2 Solve(ReadOnlySpan<ORCALine> lines, float maxSpeed, Vector2 wish)
    {
        Vector2 start = wish.LengthSquared() > maxSpeed * maxSpeed ? wish.Direction() * maxSpeed : wish;
        int satisfied = Solve(lines, maxSpeed, wish, isDirection: false, start, out Vector2 result);
        return satisfied == lines.Length ? result : ViolateLeast(lines, satisfied, maxSpeed, result);
    }

    /// <summary>Gives the number of lines, from the first, that could be kept to.</summary>
    static int Solve(
        ReadOnlySpan<ORCALine> lines, float maxSpeed, Vector2 wish, bool isDirection, Vector2 start, out Vector2 result)
    {
        result = start;
        for (int i = 0; i < lines.Length; i++)
        {
            if (lines[i].Violation(result) <= 0)
                continue;
            if (!lines[i].Along(lines[..i], maxSpeed, wish, isDirection, out Vector2 next))
                return i;
            result = next;
        }
        return lines.Length;
    }

    /// <summary>The best velocity on this line that keeps to those before it.</summary>
    bool Along(ReadOnlySpan<ORCALine> before, float maxSpeed, Vector2 wish, bool isDirection, out Vector2 result)
    {
        result = default;
        Vector2 slowest = Pos - Vector2.Dot(Pos, Dir) * Dir; // of two lines that hardly cross, Pos is too far off to reckon from there
        float discriminant = maxSpeed * maxSpeed - slowest.LengthSquared();
        if (discriminant < 0)
            return false;
        float right = MathF.Sqrt(discriminant), left = -right;
        foreach (ref readonly ORCALine line in before)
        {
            float denominator = Det(Dir, line.Dir), numerator = Det(line.Dir, slowest - line.Pos);
            if (MathF.Abs(denominator) <= Epsilon)
            {
                if (numerator < 0)
                    return false;
                continue;
            }
            float crossing = numerator / denominator;
            if (denominator >= 0)
                right = MathF.Min(right, crossing);
            else
                left = MathF.Max(left, crossing);
            if (left > right)
                return false;
        }
        float along = isDirection
            ? Vector2.Dot(wish, Dir) > 0 ? right : left
            : Math.Clamp(Vector2.Dot(Dir, wish - slowest), left, right);
        result = slowest + along * Dir;
        return true;
    }

    static Vector2 ViolateLeast(ReadOnlySpan<ORCALine> lines, int first, float maxSpeed, Vector2 result)
    {
        Span<ORCALine> projected = stackalloc ORCALine[lines.Length];
        float distance = 0;
        for (int i = first; i < lines.Length; i++)
        {
            ORCALine line = lines[i];
            if (line.Violation(result) <= distance)
                continue;
            int count = 0;
            foreach (ref readonly ORCALine other in lines[..i])
            {
                float denominator = Det(line.Dir, other.Dir);
                bool isParallel = MathF.Abs(denominator) <= Epsilon;
                if (isParallel && Vector2.Dot(line.Dir, other.Dir) > 0)
                    continue;
                Vector2 pos = isParallel ? (line.Pos + other.Pos) / 2
                    : line.Pos + Det(other.Dir, line.Pos - other.Pos) / denominator * line.Dir;
                projected[count++] = new ORCALine(pos, (other.Dir - line.Dir).Direction());
            }
            Vector2 inwards = line.Dir.Left();
            if (Solve(projected[..count], maxSpeed, inwards, isDirection: true, inwards * maxSpeed, out Vector2 next) == count)
                result = next;
            distance = line.Violation(result);
        }
        return result;
    }
}
