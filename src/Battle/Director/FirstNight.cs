namespace Vornhald.Battle.Director;

/// <summary>
/// The guided night of a new player. Whatever is different in it is asked from here: the hero can't fall, few things are
/// offered, nothing is sold, and each round lasts until its task is done.
/// </summary>
public static class FirstNight
{
    /// <summary>A gun and one more: the next chest then turns the first into something greater.</summary>
    const int Weapons = 2;
    /// <summary>Room for parts on each weapon, besides its blessings: he fills one within a minute.</summary>
    const int Parts = 3;

    public static MapConfig? Map => Content.Maps.Values.Find(static map => map.IsBeginnerMap);
    public static bool IsOn => BattleContext.Current is { } battle && battle.World.Has<Beginner>(battle.Hero);

    public static void Begin(BattleContext battle)
    {
        battle.World.Add<Beginner>(battle.Hero);
        (battle.Gains.MaxWeaponCount, battle.Gains.MaxWeaponPartCount) = (Weapons, Parts);
    }
}

/// <summary>Something that a new player does once while he is told how.</summary>
public abstract class NightTask
{
    [Needed] public LocalizedString Title, Words;
    /// <summary>After so many seconds of battle the house lends a hand, and after as many more the night goes on all the same.</summary>
    [AtLeast(1)] public float Patience = 25;

    /// <summary>Puts what he needs into the field.</summary>
    public virtual void Begin(BattleContext battle) { }
    public abstract bool IsDone(BattleContext battle);
    public virtual void Help(BattleContext battle) { }
}

public sealed class WalkTask : NightTask
{
    /// <summary>How far he has to walk, in units of the world.</summary>
    public float Distance = 10;

    public override bool IsDone(BattleContext battle) => battle.World.Get<MoveData>(battle.Hero) is var way && way.TotalMoveX + way.TotalMoveY >= Distance;
}

/// <summary>Gems lie all around him, enough for the next level.</summary>
public sealed class GatherTask : NightTask
{
    public int Gems = 10;
    public int Level = 2;

    public override void Begin(BattleContext battle) => battle.Night!.Pickups.GenerateExpAroundPlayer(Gems, Level);
    public override bool IsDone(BattleContext battle) => battle.Gains.Level >= Level;
    public override void Help(BattleContext battle) => battle.Frame.Find<PropsSystem>()!.CollectAllExp();
}

/// <summary>A chest lies before him.</summary>
public class ChestTask : NightTask
{
    const float Ahead = 9;
    /// <summary>How many chests he has opened in the end.</summary>
    public int Chests = 1;

    public override void Begin(BattleContext battle) =>
        battle.Night!.Pickups.GenerateTreasureChest(battle.Night.Places.Ahead(Ahead), Rarity.Normal);
    public override bool IsDone(BattleContext battle) => battle.Gains.TreasureChestCount >= Chests;

    /// <summary>Moves the chest to a hero who doesn't find it.</summary>
    public override void Help(BattleContext battle)
    {
        foreach (Entity chest in battle.World.Query<TreasureChest>(typeof(Destroy)).ToList())
            battle.World.Get<Translation>(chest).XY = battle.Services.CenterControlComponent.PlayerPosProp;
    }
}

/// <summary>Gems for all that his first weapon still has room for: what it becomes is his choice.</summary>
public sealed class BuildTask : NightTask
{
    const float FirstRing = 4, NextRing = 1.5f;
    /// <summary>Gems for each level.</summary>
    public int Gems = 8;

    public override void Begin(BattleContext battle)
    {
        HeroGains gains = battle.Gains;
        WeaponDetail weapon = gains.WeaponDictionary[0];
        int room = gains.GetMaxWeaponPartCount(0) + gains.GetMaxWeaponBlessCount(0) - weapon.WeaponParts.Count - weapon.BlessParts.Count;
        for (int i = 0; i < room; i++)
            battle.Night!.Pickups.GenerateExpAroundPlayer(Gems, gains.Level + 1 + i, FirstRing + i * NextRing);
    }

    public override bool IsDone(BattleContext battle) => battle.Gains.GetCanEvoWeaponList().Count > 0;
    public override void Help(BattleContext battle) => battle.Frame.Find<PropsSystem>()!.CollectAllExp();
}

/// <summary>His first weapon is full, or else the house fills it, so that the next chest evolves it.</summary>
public sealed class EvolveTask : ChestTask
{
    public override void Begin(BattleContext battle)
    {
        HeroGains gains = battle.Gains;
        gains.MaxWeaponCount = gains.WeaponCount;
        WeaponDetail weapon = gains.WeaponDictionary[0];
        while (gains.CanAddPart(weapon) && gains.GetWeaponPartSelectList(weapon, 4) is [.., PartBase part])
            gains.AddPartItem(weapon, part);
        battle.Services.EnemySpawn.PlayLevelUpEffect();
        base.Begin(battle);
    }
}

/// <summary>Enough creatures come to light the three flames.</summary>
public sealed class FrenzyTask : NightTask
{
    /// <summary>The share of the gauge that is full from the beginning.</summary>
    public float Share = 0.5f;

    public override void Begin(BattleContext battle) => Fill(battle, Share);
    public override bool IsDone(BattleContext battle) => battle.World.Get<FanaticismData>(battle.Hero).FanaticismTotalTimer > 4;
    public override void Help(BattleContext battle) => Fill(battle, 1);

    static void Fill(BattleContext battle, float share)
    {
        ref FanaticismData gauge = ref battle.World.Get<FanaticismData>(battle.Hero);
        (gauge.Value, gauge.ColdDownTimer) = (Math.Max(gauge.Value, share), 0);
    }
}

/// <summary>The last one: whoever wins it has won the night.</summary>
public sealed class BossTask : NightTask
{
    public override bool IsDone(BattleContext battle) => battle.IsDecided;

    /// <summary>The boss remembers another appointment.</summary>
    public override void Help(BattleContext battle)
    {
        foreach (Entity boss in battle.World.Query<Boss>(typeof(Dead)).ToList())
            battle.World.Put(boss, new Dead { Killer = battle.Hero }); // nobody has dealt him any damage
    }
}
