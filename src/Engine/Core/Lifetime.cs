using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Something that ends, at the latest with what it is a part of. Whoever waits for it does so with its token.</summary>
[SuppressMessage("Reliability", "CA1001", Justification = "End disposes it.")]
public sealed class Lifetime
{
    readonly CancellationTokenSource source;

    public Lifetime(CancellationToken within = default)
    {
        source = CancellationTokenSource.CreateLinkedTokenSource(within);
        Token = source.Token;
    }

    /// <summary>Can still be asked when all is over.</summary>
    public CancellationToken Token { get; }

    public void End()
    {
        if (!Token.IsCancellationRequested)
            source.Cancel();
        source.Dispose(); // else the longer life would keep it until its own end
    }
}
