namespace Vornhald.Battle.Combat;

static class BuffHandOver
{
    /// <summary>The visited creature asks for its buffs on the hero, each as likely as configured.</summary>
    public static void ToHero(Job j, Entity hero)
    {
        if (!j.TryGet(j.Self, out Buf<AttackBuffCreatorData> buffs))
            return;
        var random = j.Rng();
        foreach (ref readonly var buff in buffs.Span)
        {
            if (random.Chance(buff.Probability))
                j.Append(buff.Value, new ActingOnEntityBuffer { Creator = j.Self, Value = hero });
        }
    }
}
