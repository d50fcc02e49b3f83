using System.Buffers;
using System.Runtime.CompilerServices;

namespace Ecs;

/// <summary>A list that belongs to one entity. It is a component: take it by ref, never copy it.</summary>
public struct Buf<T>
{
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
        T[] larger = ArrayPool<T>.Shared.Rent(Math.Max(4, Count * 2));
        Span.CopyTo(larger);
        GiveBack();
        items = larger;
    }

    /// <summary>The last element takes the place, so walk backwards while removing.</summary>
    public void RemoveSwap(int index)
    {
        items![index] = items[--Count];
        items[Count] = default!;
    }

    /// <summary>Keeps the order.</summary>
    public void RemoveAt(int index)
    {
        items.AsSpan((index + 1)..Count).CopyTo(items.AsSpan(index));
        items![--Count] = default!;
    }

    /// <summary>Keeps the capacity.</summary>
    public void Clear()
    {
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            Span.Clear();
        Count = 0;
    }

    internal void Unshare()
    {
        if (items == null)
            return;
        T[] own = ArrayPool<T>.Shared.Rent(Math.Max(4, Count));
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
            ArrayPool<T>.Shared.Return(items, RuntimeHelpers.IsReferenceOrContainsReferences<T>());
    }
}
