namespace Vornhald.Config;

/// <summary>Something that has to be so before a story goes on.</summary>
public abstract class ConditionBaseConfig
{
    public abstract bool GetConditionFinish();
}
