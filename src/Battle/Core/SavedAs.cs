namespace Vornhald.Battle.Core;

/// <summary>
/// A class that save files may hold, under the name by which they know it. Its fields are saved by their own names, so
/// renaming one loses it in every player's file.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Interface, Inherited = false)]
public sealed class SavedAsAttribute(string name, string library = SavedAsAttribute.GameLibrary) : Attribute
{
    public const string GameLibrary = "Assembly-Game";

    public string Name { get; } = name;
    public string Library { get; } = library + ", Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
}

/// <summary>A field that lives only while the game runs.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotSavedAttribute : Attribute;

/// <summary>A property that is saved like a field: "m_" and its name.</summary>
[AttributeUsage(AttributeTargets.Property)]
public class SavedAttribute : Attribute;
