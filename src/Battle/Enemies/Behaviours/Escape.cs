namespace Vornhald.Battle.Enemies;

/// <summary>Stays for a while, then runs from the hero.</summary>
public struct Escape : IUnitLogic
{
    public float StayTime;
    public float EscapeSpeed;
    /// <summary>Whether it goes for good once it is far outside the view.</summary>
    public bool DestroyAfterEscape;
    public float Timer;
    public float Duration { get; set; }
}

/// <summary>Flees when it is badly hurt, again and again.</summary>
public struct WhenHpArriveValueToEscape : IUnitLogic
{
    /// <summary>The share of its hit points below which it flees.</summary>
    public float HpValue;
    public Escape EscapeData;
    public float Duration { get; set; }
}

sealed class EscapeLogicSystem : UnitLogicSystem<Escape>
{
    [All<Enemy>, None<Dead, Destroy>]
    void Stay(Job j, ref Escape escape)
    {
        if ((escape.Timer += Dt) <= escape.StayTime)
            return;
        j.Put(j.Self, new Escaping { DestroyAfterEscape = escape.DestroyAfterEscape });
        if (j.Has<SpeedData>(j.Self))
            SpeedChangeBuffSystem.SetPace(j, escape.EscapeSpeed);
        if (j.Has<DropCoinWhenHurt>(j.Self))
            j.Remove<DropCoinWhenHurt>(j.Self); // it holds on to its purse
        j.Remove<Escape>(j.Self);
    }

    [All<Enemy, Escaping>, None<Dead, Destroy, KeepDistancing>]
    void Flee(in UpdateDir wish, in LocalToWorld place, ref DirectionData direction) =>
        direction.Value = (place.Position - HeroPos - wish.OffsetFromCenter).Direction();
}

sealed class WhenHpArriveValueToEscapeSystem : UnitLogicSystem<WhenHpArriveValueToEscape>
{
    [All<Enemy>, None<Dead, Destroy, Escape>]
    void Notice(Job j, in WhenHpArriveValueToEscape limit, in HPData hp)
    {
        if (hp.Hp.FillAmount <= limit.HpValue)
            j.Put(j.Self, limit.EscapeData);
    }

    [All<Enemy, Escape, WhenHpArriveValueToEscape>, None<Dead, Destroy>]
    void AskToGo(Job j, in LocalToWorld place) =>
        Events.Raise(j, new EscapeEvent(new(place.Position, 0), j.Self));
}
