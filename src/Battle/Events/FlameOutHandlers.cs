namespace Vornhald.Battle.Events;

/// <summary>One of the hero's weapons rests, with all that belongs to it.</summary>
sealed class OnFlameOutEventDispatcher : BaseEcsEventDispatcher<OnFlameOut>
{
    protected override void Invoke(OnFlameOut arg)
    {
        if (Battle.Gains.GetWeaponDetail(false) is not { WeaponEntity: var weapon })
            return;
        Battle.World.Put(Battle.Hero, new FlameOutInit { WeaponEntity = weapon });
        if (Battle.World.Has<WeaponSounds>(weapon))
            Battle.World.Get<WeaponSounds>(weapon).Silence();
        foreach (var part in WeaponParts.Of(Battle.World, weapon))
            Battle.World.Add<Disabled>(part);
        if (Battle.World.TryGet(weapon, out ChainSawEquipment trimmer))
            Battle.World.Add<Destroy>(trimmer.Saw); // it may have been thrown, and hangs on nothing then
    }
}

sealed class OnFlameOutRecoverEventDispatcher : BaseEcsEventDispatcher<OnFlameOutRecover>
{
    protected override void Invoke(OnFlameOutRecover arg)
    {
        Battle.World.Remove<FlameOutInit>(Battle.Hero);
        var weapon = arg.FlameOutInit.WeaponEntity;
        if (!Battle.World.Exists(weapon))
            return;
        foreach (var part in WeaponParts.Of(Battle.World, weapon))
            Battle.World.Remove<Disabled>(part);
        if (Battle.World.Has<EquipmentData>(weapon))
            (Battle.World.Get<EquipmentData>(weapon).Timer, Battle.World.Get<EquipmentData>(weapon).Shooting) = (0, false);
    }
}

static class WeaponParts
{
    /// <summary>The weapon and what hangs on it, resting or not.</summary>
    public static List<Entity> Of(World world, Entity weapon) =>
        [weapon, .. world.Query([typeof(Parent)], [], [typeof(Parent), typeof(Disabled)]).ToList()
            .Where(part => world.Get<Parent>(part).Value == weapon)];
}
