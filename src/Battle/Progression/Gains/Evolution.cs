namespace Vornhald.Battle.Progression;

/// <summary>What weapons become once they are full.</summary>
sealed class Evolution(HeroGains gains, BattleContext battle) : GainsPart(gains, battle)
{
    const float EvolutionLight = 0.05f;

    int PartsToEvolve => IsEndless ? HeroGains.WeaponPartCount : Gains.MaxWeaponPartCount;

    /// <summary>Whether the weapon carries all parts and blessings that it can.</summary>
    public bool CanEvo(WeaponDetail weapon) => Gains.MaxWeaponBlessCount >= HeroGains.WeaponBlessCount
        && weapon.WeaponParts.Count >= PartsToEvolve && weapon.BlessParts.Count >= Gains.MaxWeaponBlessCount;

    /// <summary>How far a weapon is on its way, as if it had the card already; null for one that won't evolve any more.</summary>
    public EvolutionGoal? GetEvolutionGoal(WeaponDetail weapon, PartBase? card = null)
    {
        if (weapon.IsEvo || Gains.MaxWeaponBlessCount < HeroGains.WeaponBlessCount)
            return null;
        PartType[] colors = [.. weapon.BlessParts.Append(card).OfType<BlessPart>().Select(static bless => bless.Type)];
        WeaponEvoType type = TypeOf(colors);
        SuperEquipmentConfig? config = weapon.WeaponConfig.GetSuperEquipmentConfig(type);
        return colors.Length > 0 && config == null ? null : new EvolutionGoal(
            Math.Min(weapon.WeaponParts.Count + (card is WeaponPart ? 1 : 0), PartsToEvolve), PartsToEvolve, colors.Length, Gains.MaxWeaponBlessCount, type,
            config);
    }

    static WeaponEvoType TypeOf(IReadOnlyList<PartType> colors) => colors.Count == 0 ? WeaponEvoType.Basic
        : colors.All(color => color == colors[0]) ? colors[0].ToWeaponEvoType() : WeaponEvoType.Mixed;

    public List<WeaponDetail> GetCanEvoWeaponList() => Weapons.FindAll(weapon => !weapon.IsEvo && CanEvo(weapon));

    /// <summary>The evolution that its blessings lead to: their colour, or <see cref="WeaponEvoType.Mixed"/> when they differ.</summary>
    public (WeaponEvoType Type, SuperEquipmentConfig? Config) GetEvoWeapon(WeaponDetail weapon)
    {
        if (!CanEvo(weapon))
            return (WeaponEvoType.Basic, null);
        WeaponEvoType type = TypeOf(weapon.BlessParts.ConvertAll(static bless => bless.Type));
        return (type, weapon.WeaponConfig.GetSuperEquipmentConfig(type));
    }

    /// <summary>Does nothing for a weapon that isn't ready, or can't become what its blessings lead to.</summary>
    public void EvoWeapon(WeaponDetail weapon)
    {
        (WeaponEvoType type, SuperEquipmentConfig? config) = GetEvoWeapon(weapon);
        if (config != null)
            EvoWeapon(weapon, type, config);
    }

    /// <summary>Ready or not. Does nothing for a weapon that has no such form.</summary>
    public void EvoWeapon(WeaponDetail weapon, WeaponEvoType type)
    {
        if (weapon.WeaponConfig.GetSuperEquipmentConfig(type) is { } config)
            EvoWeapon(weapon, type, config);
    }

    public void EvoWeapon(WeaponDetail weapon, WeaponEvoType type, SuperEquipmentConfig config)
    {
        Replace(weapon, type, config);
        if (World.Has<Light>(Hero) && Battle.Frame.Find<ColorChangeSystem>() is { } night)
            night.GlobalLightIntensity += EvolutionLight;
        Gains.OnItemChanged?.Invoke();
    }

    /// <summary>
    /// Endless runs put more on a weapon that has evolved, and a drink lets weapons come so. Shots that stay for good would never hear
    /// of it, so they are made anew.
    /// </summary>
    public void RenewShots(WeaponDetail weapon)
    {
        BulletData[] shots = World.Get<Buf<BulletData>>(weapon.WeaponEntity).Span.ToArray();
        if (weapon.SuperEquipmentConfig is not { } config
            || World.Get<EquipmentData>(weapon.WeaponEntity) is { ColdDown.BasicValue: >= 0, BulletDuration.BasicValue: >= 0 }
            && !Array.Exists(shots, shot => WeaponBonuses.StaysForGood(World, shot)))
            return;
        foreach (BulletData shot in shots)
            World.Add<Destroy>(shot.BulletEntity);
        Replace(weapon, weapon.WeaponEvoType, config);
    }

    /// <summary>
    /// Puts the evolved weapon in the place of the old one. It keeps its age, its kills and its parts; those that are of no
    /// use to it rest.
    /// </summary>
    void Replace(WeaponDetail weapon, WeaponEvoType type, SuperEquipmentConfig config)
    {
        Entity old = weapon.WeaponEntity, evolved = config.Upgrade(World, Hero, weapon.WeaponConfig);
        World.Get<WeaponTime>(evolved) = World.Get<WeaponTime>(old);
        World.Get<KillData>(evolved) = World.Get<KillData>(old);
        World.Add<Destroy>(old);
        (weapon.WeaponEntity, weapon.WeaponEvoType, weapon.SuperEquipmentConfig) = (evolved, type, config);
        Recording?.EvoWeapon(weapon.Index, weapon.WeaponGuid, type);
        Gains.Bonuses.Give(weapon);
        Gains.Resonance.RefreshWeaponShapeBuff(evolved, weapon.WeaponParts.Count);
        foreach (WeaponPart part in weapon.WeaponParts)
        {
            part.IsResonator = false;
            if (part.PartConfig.Suits(type))
                part.PartConfig.Enable(World, evolved);
        }
        Gains.Resonance.Resonate(weapon);
    }
}
