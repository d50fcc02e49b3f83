using System.Runtime.CompilerServices;

namespace Ecs;

/// <summary>A list that belongs to one entity. It is a component: take it by ref, never copy it.</summary>
public struct Buf<T>
{
    T[]? items;
    public int Count { get; private set; }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public readonly ref T At(int index) => ref items![index];
    public readonly ref T this[int index] => ref items![index];
    public readonly Span<T> Span => items.AsSpan(0, Count);

    public void Add(in T item)
    {
        if (items == null || Count == items.Length)
            Array.Resize(ref items, Math.Max(4, Count * 2));
        items[Count++] = item;
    }

    /// <summary>The last element takes the place, so walk backwards while removing.</summary>
    public void RemoveSwap(int index)
    {
        items![index] = items[--Count];
        items[Count] = default!;
    }

    /// <summary>Keeps the capacity.</summary>
    public void Clear()
    {
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            Span.Clear();
        Count = 0;
    }
}
