namespace Vornhald.Config;

/// <summary>Something with an icon that can be given to the hero in battle.</summary>
public abstract class ItemConfig : LocSerializedConfig
{
    [Needed] public AssetRef IconReference;
    public bool CanDraw = true;

    public virtual int MaxLevel => 0;
    public virtual void InvokeUpgrade(BattleContext battle, Entity entity, int level) { }
}
