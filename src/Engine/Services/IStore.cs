using Engine.Data;

namespace Engine.Services;

public enum ProductKind { Consumable, NonConsumable, Subscription }
public enum PurchaseResult { Completed, Cancelled, Unavailable }

/// <summary>Something that costs money.</summary>
public sealed record StoreProduct(string Id, ProductKind Kind, string Title, decimal Price, string Currency)
{
    public string PriceText => FormattableString.Invariant($"{Currency} {Price:0.00}");
}

/// <summary>A purchase that the player has made. It is told again at each start until it is confirmed.</summary>
/// <param name="Customer">Who has bought it, where the store knows.</param>
public sealed record Purchase(string ProductId, string TransactionId, string? Customer = null);

/// <summary>The platform's store.</summary>
public interface IStore
{
    /// <summary>A purchase to hand over; confirm it once it is saved.</summary>
    event Action<Purchase>? Purchased;
    IReadOnlyList<StoreProduct> Products { get; }
    /// <summary>False where whoever hands a purchase over has to take its price in another way.</summary>
    bool TakesMoney { get; }
    /// <summary>Has to come first. Tells purchases that were left unconfirmed.</summary>
    Task Initialize(IReadOnlyList<StoreProduct> declared);
    Task<PurchaseResult> Buy(string productId);
    /// <summary>False when it couldn't be noted: then the purchase may be told once more.</summary>
    bool Confirm(Purchase purchase);
}

/// <summary>Takes no payment: it asks the player, and tells his purchase.</summary>
/// <param name="customer">Who plays now. What another one has left open waits for him.</param>
public sealed class LocalStore(string file, Func<StoreProduct, Task<bool>> ask, Func<string> customer) : IStore
{
    List<Purchase> open = [];

    public bool TakesMoney => false;
    public event Action<Purchase>? Purchased;
    public IReadOnlyList<StoreProduct> Products { get; private set; } = [];

    public Task Initialize(IReadOnlyList<StoreProduct> declared)
    {
        Products = [.. declared.DistinctBy(static product => product.Id)];
        open = SafeFile.Read<List<Purchase>>(file, App.Current.Log, "purchases that were under way are forgotten") ?? [];
        foreach (Purchase purchase in open.FindAll(purchase => purchase.Customer == null || purchase.Customer == customer()))
            Purchased?.Invoke(purchase);
        return Task.CompletedTask;
    }

    public async Task<PurchaseResult> Buy(string productId)
    {
        if (Products.FirstOrDefault(product => product.Id == productId) is not { } product)
            return PurchaseResult.Unavailable;
        if (!await ask(product))
            return PurchaseResult.Cancelled;
        var purchase = new Purchase(productId, Guid.NewGuid().ToString("N"), customer());
        open.Add(purchase);
        Keep();
        Purchased?.Invoke(purchase);
        return PurchaseResult.Completed;
    }

    public bool Confirm(Purchase purchase)
    {
        open.Remove(purchase);
        return Keep();
    }

    bool Keep() => SafeFile.Keep(file, open, App.Current.Log);
}
