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
}
