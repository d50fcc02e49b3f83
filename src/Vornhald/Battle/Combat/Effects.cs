namespace Vornhald.Battle.Combat;

/// <summary>What passes let the player see of the fight.</summary>
static class Effects
{
    public static Entity Create(Job j, in CreateParticleEvent request)
    {
        var particle = j.Spawn();
        j.Put(particle, new Translation(request.Position.X, request.Position.Y, request.Position.Z));
        j.Put(particle, new NonUniformScale(request.Scale.X, request.Scale.Y));
        j.Add<LocalToWorld>(particle);
        if (!request.Parent.IsNull)
            j.Put(particle, new Parent(request.Parent));
        return particle;
    }

    /// <summary>From the main thread, at once.</summary>
    public static Entity Create(World world, in CreateParticleEvent request)
    {
        var particle = world.Create(new Translation(request.Position.X, request.Position.Y, request.Position.Z),
            new NonUniformScale(request.Scale.X, request.Scale.Y), new LocalToWorld());
        if (!request.Parent.IsNull)
            world.Put(particle, new Parent(request.Parent));
        return particle;
    }

    public static void Animate(Job j, Entity unit, int animation)
    {
        if (j.TryGet(unit, out SpriteSheetAnimatorData animator))
            j.Set(unit, animator with { AnimationIndex = animation });
    }

    /// <summary>The visited unit has shown the whole animation. Whoever has no pictures has nothing to wait for.</summary>
    public static bool IsPlayed(Job j, int animation) =>
        !j.TryGet(j.Self, out SpriteSheetAnimatorData animator) || !j.TryGet(j.Self, out SpriteIndex frame)
        || animator.AnimationIndex == animation && frame.IsPlayEnd;
}
