namespace Vornhald.Battle.PetsProps;

/// <summary>Something that falls from the sky in a crate and helps once it is picked up.</summary>
public abstract class PropBaseConfig : LocSerializedConfig
{
    /// <summary>Size of a thing on the ground.</summary>
    const float Scale = 1.5f;
    const float AboveHero = 4.2f;

    [Needed] public AssetRef IconReference;
    /// <summary>The picture on the arrow at the edge of the screen.</summary>
    public AssetRef IndicatorIconReference;
    public PropRarity PropRarity;
    [Needed] public LocalizedString Desc;
    /// <summary>How it looks on the ground.</summary>
    public SpriteSheetParticleValue ParticleId;
    /// <summary>Whether no reward draws it.</summary>
    public bool NoRandomGet;
    /// <summary>Whether another prop may stand for it.</summary>
    public bool Imitatable;

    /// <summary>Whether it is claimed in reach at once, without the flight.</summary>
    protected virtual bool SkipPickAnim => false;

    /// <summary>The ring below it, beside its middle and by its size.</summary>
    protected virtual Vector3 PropLightPos => Vector3.UnitZ;
    protected virtual float PropLightScale => 1;

    /// <summary>Creatures that it can bring.</summary>
    public virtual IEnumerable<EnemyParam> EnemyParams => [];

    /// <summary>Does what the prop is for, where the hero has taken it.</summary>
    public abstract void Invoke(BattleContext battle, Vector2 place);

    /// <summary>Shows a picture above the hero for as long as the prop does something to him.</summary>
    protected static async Task ShowAtHero(BattleContext battle, SpriteSheetParticleValue look, Func<bool> lasts, CancellationToken left)
    {
        Entity picture = battle.Particles.CreateSign(look, battle.Hero, AboveHero, MathUtility.Infinity);
        await Wait.Until(() => !lasts(), left);
        if (battle.World.Exists(picture))
            battle.World.Add<Destroy>(picture);
    }

    /// <summary>Puts it on the ground.</summary>
    public Entity Create(BattleContext battle, AirDropData airDropData, Vector2 place)
    {
        var prop = battle.Particles.Create(new((ParticleParam)ParticleId)
        {
            Position = new(place, 0), Scale = new(Scale), LifeTime = MathUtility.Infinity,
        });
        battle.World.Put(prop, new Props { SkipPickAnim = SkipPickAnim || battle.Services.Resources.isParkour });
        battle.World.Put(prop, new BoxOpenProp { EffectData = airDropData });
        battle.Particles.Create(new(SpriteSheetParticleValue.PropLight)
        {
            Parent = prop, Position = PropLightPos, Scale = new(PropLightScale), IgnoreZ = true, LifeTime = MathUtility.Infinity,
        });
        return prop;
    }
}

/// <summary>Helps for a while. An interrupted night goes on with what is left of that.</summary>
public abstract class LastingPropConfig : PropBaseConfig
{
    public abstract float Seconds { get; }
    /// <summary>Whether a second one adds to the time of the first.</summary>
    public virtual bool LastsLonger => false;
    /// <summary>An interrupted night goes on with it only if more than these seconds are left.</summary>
    public virtual float LeastLeft => 0;

    public sealed override void Invoke(BattleContext battle, Vector2 place) => Invoke(battle, place, Seconds);

    /// <summary>Does what the prop is for, for so many seconds.</summary>
    public abstract void Invoke(BattleContext battle, Vector2 place, float seconds);
}

/// <summary>Stands for another prop that the player has chosen; has no effect of its own.</summary>
public sealed class ImitationPropConfig : PropBaseConfig
{
    public override void Invoke(BattleContext battle, Vector2 place) { }
}

/// <summary>All props, and what the better crates of the player cost.</summary>
public sealed class PropsDatabase : SerializedDatabase<PropBaseConfig>
{
    public AssetRef GlodBgIcon;
    public AssetRef WhiteBgIcon;
    public AssetRef BlueBgIcon;
    public AssetRef PurpleBgIcon;
    /// <summary>Seconds between two crates, by the level of that improvement: the first value counts.</summary>
    public List<Int2> AirDropCdLevelList = [];
    /// <summary>How far from the hero a crate may land, by the level of that improvement: the first value counts.</summary>
    public List<Int2> AirDropDistanceLevelList = [];
    /// <summary>What it takes to leave each level, or for the next thing to carry; and what is said about it.</summary>
    public List<ItemNeeds> AirDropCDMaterial = [], AirDropDisMaterial = [], AirDropFieldMaterial = [];
    public List<LocalizedString> AirDropCDDesc = [], AirDropDisDesc = [], AirDropFieldDesc = [];

    public AssetRef GetSprite(PropRarity rarity) => rarity switch
    {
        PropRarity.White => WhiteBgIcon,
        PropRarity.Blue => BlueBgIcon,
        PropRarity.Purple => PurpleBgIcon,
        PropRarity.Gold => GlodBgIcon,
        _ => default,
    };
}
