namespace Vornhald.Config;

/// <summary>A number of content that makes no sense below this.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AtLeastAttribute(double least) : Attribute
{
    public double Least => least;
}

/// <summary>A field that has to be written, as nothing sensible stands in for it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NeededAttribute : Attribute;
