namespace Vornhald.Battle.Weapons;

/// <summary>The sounds of a weapon; an empty one isn't heard.</summary>
public sealed class WeaponAudioConfig
{
    /// <summary>The sound that is heard once for each attack.</summary>
    public string ShootBeginsInARound = "";
    public string Shoot = "";
    /// <summary>Seconds between two shots that are heard.</summary>
    public float ShootPlayColdDown = 0.15f;
    /// <summary>Goes on while there are shots, or all the time.</summary>
    public string Living = "";
    public bool AlwaysPlayLiving;
    public string Collide = "";
    /// <summary>Seconds between two hits that are heard.</summary>
    public float PlayColdDown = 0.15f;
}

/// <summary>What a weapon sounds like now.</summary>
public struct WeaponSounds
{
    public WeaponAudioConfig Config;
    public float ShootTimer, CollideTimer;
    public bool HasPlayedRound;
    public SoundInstance? Living;

    public void Silence()
    {
        Living?.Stop();
        Living = null;
    }
}
