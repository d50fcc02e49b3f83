namespace Vornhald.Battle.Director;

// Help that the player has chosen before the battle.
public sealed partial class EnemySpawnComponent
{
    /// <summary>In seconds of the battle.</summary>
    public const float ReinforcementTime = 300;

    /// <summary>None once its time is over.</summary>
    public TimeLimitedReinforcementConfig? SelectTimeLimitedReinforcementConfig { get; set; }

    void BeginReinforcement()
    {
        if (SelectTimeLimitedReinforcementConfig is not { } help)
            return;
        foreach (StatEntry entry in help.AddStatEntries)
            entry.Invoke(Battle, Hero);
        if (Gains.WeaponDictionary.Find(static weapon => weapon.IsDefault) is not { } weapon)
            return;
        weapon.TimeLimitedReinforcementConfig = help;
        ModifyWeapon(weapon, help.AddStatModifer);
    }

    void EndReinforcement()
    {
        if (Time <= ReinforcementTime || SelectTimeLimitedReinforcementConfig is not { } help)
            return;
        foreach (StatEntry entry in help.RemoveStatEntries)
            entry.Invoke(Battle, Hero);
        if (Gains.WeaponDictionary.Find(static weapon => weapon.TimeLimitedReinforcementConfig != null) is { } weapon)
        {
            ModifyWeapon(weapon, help.RemoveStatModifer);
            weapon.TimeLimitedReinforcementConfig = null;
        }
        SelectTimeLimitedReinforcementConfig = null;
        Battle.News.ReinforcementEnded?.Invoke();
    }

    static void ModifyWeapon(WeaponDetail weapon, List<StatModifer> modifiers)
    {
        foreach (StatModifer modifier in modifiers)
            World.Get<EquipmentData>(weapon.WeaponEntity).Modify(modifier);
    }
}
