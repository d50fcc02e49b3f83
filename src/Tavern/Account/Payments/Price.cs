namespace Vornhald.PlayerData;

/// <summary>What something costs: money of one purse, materials, or both.</summary>
public readonly record struct Price(long Amount, CurrencyType Currency = CurrencyType.Coin)
{
    readonly (Guid Kind, int Count)[]? materials;

    public Price(ItemNeeds needs) : this(needs.Coin) =>
        materials = [.. needs.MaterialList.Select(static need => (need.Material.Value?.Guid ?? Guid.Empty, need.Count))];

    public Price(params (Guid Kind, int Count)[] materials) : this(0, CurrencyType.Coin, materials) { }

    public Price(long amount, CurrencyType currency, (Guid Kind, int Count)[] materials) : this(amount, currency) => this.materials = materials;

    public IReadOnlyList<(Guid Kind, int Count)> Materials => materials ?? [];

    /// <summary>The money of the price, written out. Materials have cells of their own.</summary>
    public string Text => Currencies.GetCurrencyText(Amount, Currency);
}
