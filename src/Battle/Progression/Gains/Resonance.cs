namespace Vornhald.Battle.Progression;

/// <summary>Parts that work better together.</summary>
sealed class Resonance(HeroGains gains, BattleContext battle) : GainsPart(gains, battle)
{
    /// <summary>Renews the strength of weapons that hit harder with each thing that is put on them.</summary>
    public void RefreshWeaponShapeBuff(Entity weapon, int partCount)
    {
        if (World.TryGet(weapon, out WeaponShape shape))
            World.Get<EquipmentData>(weapon).Atk.ModifyRatio(partCount * shape.DamageRate);
    }

    /// <summary>
    /// A resonating part lets two parts of the kind it names work twice, each pair once. The first one on a weapon decides
    /// on the kind.
    /// </summary>
    public void Resonate(WeaponDetail weapon)
    {
        if (!World.TryGet(weapon.WeaponEntity, out AttributeResonator state))
            return;
        foreach (WeaponPart resonator in weapon.WeaponParts.Where(static part => part.PartConfig.Resonator != null && !part.IsResonator))
        {
            WeaponPart[] pair = [.. weapon.WeaponParts.Where(part => !part.IsResonator && part.PartConfig.Kind == state.PartGuid
                && part.PartConfig.Suits(weapon.WeaponEvoType)).Take(2)];
            if (pair.Length < 2)
                break;
            resonator.IsResonator = true;
            foreach (WeaponPart part in pair)
            {
                part.IsResonator = true;
                part.PartConfig.Enable(World, weapon.WeaponEntity);
            }
        }
    }

    /// <summary>Whether the part is the second of a pair that a resonating part waits for.</summary>
    public bool CompletesPair(WeaponDetail weapon, PartConfig part) =>
        World.TryGet(weapon.WeaponEntity, out AttributeResonator state) && part.Kind == state.PartGuid
        && weapon.WeaponParts.Exists(static held => held.PartConfig.Resonator != null && !held.IsResonator)
        && weapon.WeaponParts.Exists(held => held.PartConfig.Kind == part.Kind && !held.IsResonator);

    /// <summary>Whether the part is of use. One that resonates wants a pair of its own, of which the weapon has half and room for the rest.</summary>
    public bool CanResonate(WeaponDetail weapon, PartConfig part)
    {
        if (part.Resonator is not { } resonator)
            return true;
        PartConfig[] waiting = [.. weapon.WeaponParts.Where(static held => !held.IsResonator).Select(static held => held.PartConfig)];
        int taken = 2 * waiting.Count(static held => held.Resonator != null), left = waiting.Count(held => held.Kind == resonator.Value.PartGuid) - taken;
        return left > 0 && Gains.FreePartSlots(weapon) + left > 2;
    }
}
