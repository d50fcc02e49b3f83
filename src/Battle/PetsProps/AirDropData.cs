namespace Vornhald.Battle.PetsProps;

/// <summary>Where a dropped prop comes from.</summary>
public enum AirDropFrom
{
    /// <summary>The player has carried it into the battle.</summary>
    Default,
    /// <summary>The player has bought it during an endless run.</summary>
    Endless,
    Bartending,
    Imitation,
    Pet,
    Activity,
    /// <summary>A waiter has left it where he stood, and no arrow leads there.</summary>
    Waiter,
}

/// <summary>A prop on its way into the battle.</summary>
[SavedAs("Vornhald.AirDropData")]
public record struct AirDropData(Guid Guid, AirDropFrom From)
{
    public Guid Guid = Guid;
    public AirDropFrom From = From;
}

/// <summary>A crate on the ground; it opens when the hero comes near.</summary>
public struct AirDrop
{
    public AirDropData AirDropData;
    public Vector3 Pos;
    /// <summary>Whether a drink has asked for it.</summary>
    public bool LiquorSource;
    public bool ExtraEnemyTrigger;
}

public struct AirDropCreated;

/// <summary>The prop that an opened crate left; its effect runs when it is claimed.</summary>
public struct BoxOpenProp { public AirDropData EffectData; }
