namespace Vornhald.Battle.Combat;

/// <summary>Stats of the hero. Exactly one entity has them.</summary>
public struct Player
{
    public FloatNumeric AtkAddition;
    public FloatNumeric Atk;
    public FloatNumeric PickRange;
    /// <summary>Chance of a critical hit in percent, before its curve.</summary>
    public FloatNumeric Lucky;
    public FloatNumeric ExpAddition;
    public FloatNumeric CoinAddition;
    public FloatNumeric PrestigeAddition;
    public float FootParticleTimer;
}
