namespace Vornhald.Battle.Combat;

public readonly record struct Kill(Entity Killer, Entity Bullet, Entity Victim);

/// <summary>Who killed whom in the last tick.</summary>
public sealed class Kills
{
    Kill[] kills = [];
    int count;

    public ReadOnlySpan<Kill> All => kills.AsSpan(0, count);

    /// <summary>Deaths that somebody caused.</summary>
    public int Count { get; private set; }

    internal void Clear(int dead)
    {
        if (kills.Length < dead)
            kills = new Kill[Math.Max(dead, 64)];
        Array.Clear(kills);
        (count, Count) = (dead, 0);
    }

    /// <summary>Notes a kill. Any thread may do so, with each index once at most.</summary>
    internal void Put(int index, in Kill kill) => kills[index] = kill;

    /// <summary>Closes the gaps of those who died earlier.</summary>
    internal void Close()
    {
        int all = count;
        count = 0;
        for (int i = 0; i < all; i++)
        {
            if (kills[i].Victim.IsNull)
                continue;
            kills[count++] = kills[i];
            if (!kills[i].Killer.IsNull)
                Count++;
        }
    }
}
