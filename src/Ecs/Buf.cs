using System.Numerics;
using System.Runtime.CompilerServices;

namespace Ecs;

/// <summary>A list that belongs to one entity. It is a component: take it by ref, never copy it.</summary>
public struct Buf<T>
{
    const int Usual = 8;

    T[]? items;

    public int Count { get; private set; }
    public readonly ref T this[int index] => ref items![index];
    public readonly Span<T> Span => items.AsSpan(0, Count);
    public readonly Span<T>.Enumerator GetEnumerator() => Span.GetEnumerator();

    public void Add(in T item)
    {
        if (items == null || Count == items.Length)
            Grow();
        items![Count++] = item;
    }

    void Grow()
    {
        items ??= [];
        BufPool<T>.Resize(ref items, Count + 1); // which is a power of two
    }

    /// <summary>The last element takes the place, so walk backwards while removing.</summary>
    public void RemoveSwap(int index)
    {
        items![index] = items[--Count];
        items[Count] = default!;
    }

    /// <summary>Removes an element, and keeps the order of the others.</summary>
    public void RemoveAt(int index)
    {
        items.AsSpan((index + 1)..Count).CopyTo(items.AsSpan(index));
        items![--Count] = default!;
    }

    /// <summary>Keeps a usual capacity. What a rare rush has made longer than that goes to others who need it.</summary>
    public void Clear()
    {
        if (items?.Length > Usual)
        {
            Release();
            return;
        }
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            Span.Clear();
        Count = 0;
    }

    internal void Unshare()
    {
        if (items == null)
            return;
        T[] own = BufPool<T>.Rent(Count);
        Span.CopyTo(own);
        items = own;
    }

    internal void Release()
    {
        GiveBack();
        items = null;
        Count = 0;
    }

    readonly void GiveBack()
    {
        if (items != null)
            BufPool<T>.Return(items);
    }
}

/// <summary>
/// Arrays of lists and columns that are not needed now, by the power of two that is their length. Unlike the shared pools of the
/// platform it keeps thousands: as many as a volley takes at once.
/// </summary>
static class BufPool<T>
{
    const int Shortest = 4;

    static readonly Shelf?[] shelves = Open();

    static Shelf?[] Open()
    {
        BufPools.Add(Tidy);
        return new Shelf?[31];
    }

    public static T[] Rent(int length)
    {
        int power = BitOperations.Log2(BitOperations.RoundUpToPowerOf2((uint)Math.Max(length, Shortest)));
        lock (shelves)
        {
            if (shelves[power] is not { } shelf || !shelf.Free.TryPop(out T[]? array))
                return new T[1 << power];
            shelf.Unneeded = Math.Min(shelf.Unneeded, shelf.Free.Count);
            return array;
        }
    }

    /// <summary>Makes an array at least that long, and keeps what is in it. 0 gives it back for others to use.</summary>
    public static void Resize(ref T[] array, int length)
    {
        T[] old = array;
        array = length == 0 ? [] : Rent(length);
        old.AsSpan(0, Math.Min(old.Length, array.Length)).CopyTo(array);
        if (old.Length > 0)
            Return(old);
    }

    public static void Return(T[] array)
    {
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            Array.Clear(array);
        lock (shelves)
            (shelves[BitOperations.Log2((uint)array.Length)] ??= new Shelf()).Free.Push(array);
    }

    static void Tidy()
    {
        lock (shelves)
        {
            foreach (Shelf? shelf in shelves)
                shelf?.Tidy();
        }
    }

    sealed class Shelf
    {
        public readonly Stack<T[]> Free = new();
        /// <summary>How many arrays nobody has needed since the last tidying. So many can go.</summary>
        public int Unneeded;

        public void Tidy()
        {
            for (; Unneeded > 0; Unneeded--)
                Free.Pop();
            Unneeded = Free.Count;
        }
    }
}

/// <summary>Lets go of what only a rare rush has needed, or memory would grow with the greatest of them.</summary>
static class BufPools
{
    static readonly List<Action> all = [];

    public static void Add(Action tidy)
    {
        lock (all)
            all.Add(tidy);
    }

    public static void Tidy()
    {
        lock (all)
            all.ForEach(static tidy => tidy());
    }
}
