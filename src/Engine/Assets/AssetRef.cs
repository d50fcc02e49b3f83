namespace Engine;

/// <summary>Names an asset below content/, such as "ui/icons/star". Empty means "none".</summary>
public readonly record struct AssetRef(string Address)
{
    public bool IsValid => !string.IsNullOrEmpty(Address);
    public static implicit operator AssetRef(string address) => new(address);
    public override string ToString() => Address ?? "";
}
