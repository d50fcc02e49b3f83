namespace Vornhald.Battle.Enemies;

/// <summary>Stays for a while, then runs from the hero.</summary>
public struct Escape : IUnitLogic
{
    public float StayTime;
    public float EscapeSpeed;
    /// <summary>It goes once it is far outside the view.</summary>
    public bool DestroyAfterEscape;
    public float Timer;
    public float Duration { get; set; }
}

/// <summary>Flees when it is badly hurt, again and again.</summary>
public struct WhenHpArriveValueToEscape : IUnitLogic
{
    /// <summary>Share of the hit points.</summary>
    public float HpValue;
    public Escape EscapeData;
    public float Duration { get; set; }
}
