namespace Vornhald.Battle.Director;

/// <summary>Help that the player has chosen before the battle.</summary>
sealed class Reinforcement(NightCourse night) : NightPart(night)
{
    /// <summary>How many seconds of the battle it lasts.</summary>
    public const float Duration = 300;

    /// <summary>The help that he has now, or none once its time is over.</summary>
    public TimeLimitedReinforcementConfig? Chosen { get; set; }

    public void Begin()
    {
        if (Chosen is not { } help)
            return;
        foreach (StatEntry entry in help.AddStatEntries)
            entry.Invoke(Battle, Hero);
        Night.Creatures.Change();
        if (Gains.WeaponDictionary.Find(static weapon => weapon.IsDefault) is not { } weapon)
            return;
        weapon.TimeLimitedReinforcementConfig = help;
        ModifyWeapon(weapon, help.AddStatModifer);
    }

    public void Tick()
    {
        if (Night.Time <= Duration || Chosen is not { } help)
            return;
        foreach (StatEntry entry in help.RemoveStatEntries)
            entry.Invoke(Battle, Hero);
        Night.Creatures.Change();
        if (Gains.WeaponDictionary.Find(static weapon => weapon.TimeLimitedReinforcementConfig != null) is { } weapon)
        {
            ModifyWeapon(weapon, help.RemoveStatModifer);
            weapon.TimeLimitedReinforcementConfig = null;
        }
        Chosen = null;
    }

    void ModifyWeapon(WeaponDetail weapon, List<StatModifer> modifiers)
    {
        foreach (StatModifer modifier in modifiers)
            World.Get<EquipmentData>(weapon.WeaponEntity).Modify(modifier);
    }
}
