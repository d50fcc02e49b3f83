/*
 * Builds the hero's entity and equips him for a battle. The Build that takes a map first calls the
 * one that takes a revive count, which creates the entity, its animator, direction indicator and
 * hit point bar. It then adds the weapon, the hero's features and the map's mechanics, which need
 * that entity. The hero carries Disabled until PlayEnterBattleAnimation or Restore of the director
 * removes it.
 */
namespace Vornhald.Battle.Entities;

/// <summary>Makes the hero of a battle. He rests until his entrance is over.</summary>
public static class HeroFactory
{
    const float WalkSpeed = 5; // the walk is drawn for it
    const float Radius = 0.3f, TimeHorizon = 1, HpBarScale = 2;

    /// <summary>The hero with his weapon and all that makes him special, on a map that may be harder or easier.</summary>
    public static Entity Build(BattleContext battle, HeroConfig hero, HeroSkinConfig skin, MapConfig map, MapMode mode)
    {
        // Bought or earned revivals don't count in standard mode: with a ReviveCount of 2 the hero
        // is built with 1 there and with 3 in other modes.
        int revivals = mode == MapMode.Standard ? 0 : Account.Instance.GlobalEnhancementData.ReviveCount;
        Entity entity = Build(battle, hero, skin, 1 + revivals);
        // When the liquor replaces the default weapon, none is given here. Otherwise a weapon
        // missing from the database throws instead of letting him start unarmed.
        if (!battle.Services.EnemySpawn.LiquorData.ReplaceDefaultWeapon)
        {
            WeaponConfig weapon = Database.Get<WeaponDatabase>()?.Find(hero.WeaponParam.Guid)
                ?? throw new InvalidOperationException($"The weapon {hero.WeaponParam.Guid} of {hero.Name} doesn't exist.");
            battle.Frame.Find<OuterSystem.PlayerControllerSystem>()!.GetWeapon(weapon, isDefault: true);
        }
        // Reads the hero that the inner Build has put into HeroFeatures, so it can't come before
        // that call.
        battle.Get<HeroFeatures>().AddToHero(battle.World, entity);
        // Comes after the hero's own features; a map without waves for this mode changes nothing.
        map.GetEnemyGroupConfigAsset(mode)?.GameLevelMechanicsEntry?.Invoke(battle.World, entity);
        return entity;
    }

    /// <summary>The hero by himself.</summary>
    public static Entity Build(BattleContext battle, HeroConfig hero, HeroSkinConfig skin, int reviveCount)
    {
        // Set before the entity is made, because AddToHero and AddToWeapon take their lists from
        // it and would find an empty config otherwise.
        battle.Get<HeroFeatures>().Hero = hero;
        // A runner gets a speed of 0 instead of the hero's own, and no hit point bar.
        bool isRunner = battle.Services.Resources.isParkour;
        // The new entity is also handed to the control component, through which the rest of the
        // battle can find the hero.
        Entity entity = battle.Services.CenterControlComponent.GetPlayerEntity = battle.World.Create(
            new Translation(), new Rotation(), new NonUniformScale(1), new LocalToWorld(),
            new Player
            {
                AtkAddition = 1, Atk = hero.Attack, PickRange = hero.PickUpDis, Lucky = hero.Luck, ExpAddition = hero.ExpAddition,
                CoinAddition = hero.CoinAddition, PrestigeAddition = hero.PrestigeAddition,
            },
            new HPData(hero.Hp) { HpRecovery = hero.HpRecovery }, new DefenseData { DamageReduction = hero.Defense, MissTipTimer = 0.5f },
            new MechanicsData(freshCount: 1, reviveCount),
            new FanaticismData
            {
                MaxComboTimer = 3, PerSecondDecreaseValue = 0.3f, PerKillIncreaseValue = 0.002f, PerDamageFrameDecreaseValue = 0.05f,
                MaxColdDownTime = 120, FanaticismStatusDuration = 30,
            },
            new Buf<DamageEvent>(), new Buf<RestoreHpEvent>(), new Buf<ForceEvent>(),
            new DirectionData(), new MoveData(), new SpeedData(isRunner ? 0 : hero.Speed, WalkSpeed),
            new ORCAAgent { Radius = Radius, TimeHorizon = TimeHorizon },
            TriggerBody.Player, hero.ColliderShape2D,
            SpriteColor.White, new SpriteUv(), new SpritePivot { Value = skin.Pivot }, new SpriteMatrix(),
            new SpriteTransform { Scale = 1 }, new Disabled());
        battle.AddAnimator(entity, skin.SpriteReference.Address);
        DirectionIndicator.Create(battle, entity);
        if (!isRunner)
            ShowHpBar(battle, entity, hero);
        return entity;
    }

    /// <summary>Above his head, from the start and again when he gets up.</summary>
    public static void ShowHpBar(BattleContext battle, Entity entity, HeroConfig hero) => battle.World.Put(entity, new NeedHpBar
    {
        HeadPos = new(0, hero.Height, 0), Scale = HpBarScale, AlwaysExist = true,
        HpBarSpriteUvScaleData = battle.Pictures.HpBar, HpBarFillSpriteUvScaleData = battle.Pictures.HpBarFill,
    });
}
