namespace Ecs;

/// <summary>A handle to an entity of a world. A stale handle is harmless everywhere; the default value is "none".</summary>
public readonly record struct Entity(int Index, int Version)
{
    public static readonly Entity Null;
    public bool IsNull => Version == 0;
    public override string ToString() => IsNull ? "none" : $"{Index}v{Version}";
}
