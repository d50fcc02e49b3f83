using System.Runtime.CompilerServices;

namespace Ecs;

/// <summary>The values of one component type in one archetype.</summary>
abstract class Column(int type)
{
    public readonly int Type = type;
    /// <summary>The pass that wrote here last.</summary>
    public long Version;

    public abstract void Reserve(int rows);
    /// <summary>Fills a row with the default value.</summary>
    public abstract void Reset(int row);
    public abstract void MoveRow(int from, Column target, int to);
    /// <summary>Puts the last row into the place of another.</summary>
    public abstract void FillGap(int row, int last);
    /// <summary>Copies a row for a new entity. Lists are copied, not shared.</summary>
    public abstract void CopyRow(int from, Column target, int to);
    public abstract void Release(int row);
    public abstract void Remap(int row, EntityMap map);
    public abstract void SetBoxed(int row, object value);
}

sealed class Column<T>() : Column(Component<T>.Id) where T : struct
{
    static readonly BufferRules<T>? buffer = BufferRules<T>.Create();
    static readonly Remap<T>? remap = EntityMap.RemapperOf<T>();

    public T[] Items = [];

    public override void Reserve(int rows) => BufPool<T>.Resize(ref Items, rows);
    public override void Reset(int row) => Items[row] = default;

    public override void MoveRow(int from, Column target, int to) =>
        Unsafe.As<Column<T>>(target).Items[to] = Items[from];

    public override void FillGap(int row, int last)
    {
        Items[row] = Items[last];
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            Items[last] = default;
    }

    public override void CopyRow(int from, Column target, int to)
    {
        ref T copy = ref Unsafe.As<Column<T>>(target).Items[to];
        copy = Items[from];
        buffer?.Unshare(ref copy);
    }

    public override void Release(int row) => buffer?.Release(ref Items[row]);
    public override void Remap(int row, EntityMap map) => remap?.Invoke(ref Items[row], map);
    public override void SetBoxed(int row, object value) => Items[row] = (T)value;
}

/// <summary>What lists need when their entity is copied or goes. Null for components that are no lists.</summary>
abstract class BufferRules<T>
{
    public static BufferRules<T>? Create() =>
        typeof(T).IsGenericType && typeof(T).GetGenericTypeDefinition() == typeof(Buf<>)
            ? (BufferRules<T>)Activator.CreateInstance(
                typeof(BufferRulesOf<>).MakeGenericType(typeof(T).GetGenericArguments()))!
            : null;

    public abstract void Unshare(ref T buffer);
    public abstract void Release(ref T buffer);
}

sealed class BufferRulesOf<TElement> : BufferRules<Buf<TElement>>
{
    public override void Unshare(ref Buf<TElement> buffer) => buffer.Unshare();
    public override void Release(ref Buf<TElement> buffer) => buffer.Release();
}
