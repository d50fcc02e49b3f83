namespace Vornhald.UI;

/// <summary>Chooses which of the player's heroes spend the evening in the hall. Some share a seat, and take turns by chance.</summary>
static class HallCast
{
    public static List<HeroConfig> Choose(IReadOnlyList<HeroConfig> all, IEnumerable<Guid> owned, Guid playing, Func<string, bool> isHere, Random dice)
    {
        HeroConfig[] mine = [.. owned.Select(guid => all.FirstOrDefault(hero => hero.Guid == guid)).OfType<HeroConfig>()];
        HashSet<string> away = [.. all.Except(mine).Select(static hero => hero.HallTemplateName)];
        var chosen = new List<HeroConfig>();
        foreach (HeroConfig hero in mine)
        {
            if (hero.NpcRandomList.Exists(rival => isHere(rival) || chosen.Exists(other => other.HallTemplateName == rival)))
                continue;
            int rivals = hero.NpcRandomList.Count(rival => !away.Contains(rival));
            if (rivals > 0 && dice.Next(rivals + 1) != 0)
                away.Add(hero.HallTemplateName);
            else if (hero.HallTemplateName != "" && hero.Guid != playing && !isHere(hero.HallTemplateName))
                chosen.Add(hero);
        }
        return chosen;
    }
}
