namespace Vornhald.Battle.Buffs;

/// <summary>A ring that springs up and strikes everybody within its radius once.</summary>
public struct ShockWaveLogic
{
    public Vector2 CenterPos;
    public float Radius;
    /// <summary>How far it pushes.</summary>
    public float Distance;
    public float Damage;
    public float LifeTime;

    /// <summary>Releases a wave where the visited entity stands.</summary>
    public static void Release(Job j, Particles particles, in LocalToWorld place, float radius, float distance, float damage = 0)
    {
        Entity wave = particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.ShockWave)
        {
            Position = new Vector3(place.Position, place.Z), IgnoreZ = true,
        });
        j.Put(wave, new ShockWaveLogic { CenterPos = place.Position, Radius = radius, Distance = distance, Damage = damage });
    }
}

/// <summary>Shock waves pass the unit by.</summary>
public struct IgnoreShockWave;
