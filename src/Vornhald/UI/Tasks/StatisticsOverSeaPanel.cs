using System.Globalization;

namespace Vornhald.UI;

/// <summary>All that was ever counted, under its headings, with what the player likes best.</summary>
public sealed class StatisticsOverSeaPanel : UIGroupBase
{
    const int Colours = 5;

    ScrollRect m_StatisticsScrollViewScrollRect;

    static StatisticsData Tally => Account.Instance.StatisticsData;
    static List<WeaponConfig> Weapons => Content.Weapons.Values;

    protected override void OnOpen()
    {
        Tally.SetProgress("Part", Account.Instance.WeaponData.GetPartCount());
        List<StatisticsOverSeaConfig> lines = Database.Get<StatisticsOverSeaDataBase>().Values;
        StatisticsOverSeaItem.Fill(this, m_StatisticsScrollViewScrollRect.Content!, Enum.GetValues<AchievementDataType>()
            .SelectMany(kind => lines.Where(line => Tally.StatisticsDic[kind].ContainsKey(line.Key))
                .Select(line => (Text(line.Name), ValueOf(kind, line.Key))).Prepend((Ls("Tally." + kind), "")))).Forget();
    }

    static string ValueOf(AchievementDataType kind, string key)
    {
        int count = Tally.GetStatisticsCount(kind, key);
        return key switch
        {
            "Damage" => Numbers.Short(Tally.Damage, UIComponent.Current.Texts.Culture),
            "Part" => $"{count.InDigits()}/{Weapons.Sum(static weapon => weapon.GetPartConfigList().Count).InDigits()}",
            "Bless" => $"{count}/{Colours}",
            "Live" => count.InHours(),
            "MaxSuperWeapon" => Favourite(Tally.GetMaxSuperWeapon(), EvolvedName),
            "MaxBless" => Favourite(Tally.GetMaxBless(), static colour =>
                ((PartType)int.Parse(colour, CultureInfo.InvariantCulture)).Entries()?.Name ?? default),
            "MaxPart" => Favourite(Tally.GetMaxPart(), static part =>
                Weapons.Select(weapon => weapon.FindCarriedPart(Guid.Parse(part))).FirstOrDefault(static found => found != null)?.Name ?? default),
            _ => count.InDigits(),
        };
    }

    /// <summary>What doesn't exist any more has no name.</summary>
    static string Favourite(string key, Func<string, LocalizedString> name) => key != "" && Text(name(key)) is { Length: > 0 } known ? known : "-";

    /// <summary>The weapon's Guid, a plus, and the form.</summary>
    static LocalizedString EvolvedName(string key) => key.Split('+') is [var weapon, var form]
        ? Content.Weapons.Find(Guid.Parse(weapon))?.GetSuperEquipmentConfig((WeaponEvoType)int.Parse(form, CultureInfo.InvariantCulture))?.Name ?? default
        : default;
}

/// <summary>A line of the tally, or the heading of those below it.</summary>
public sealed class StatisticsOverSeaItem : Cell<(string, string)>
{
    RichText m_NameRichText;
    RichText m_ValueRichText;
    RichText m_HeadingRichText;
    [At("")] Image m_LineImage;

    public override void OnInit()
    {
        base.OnInit();
        (string name, string value) = Given;
        bool isHeading = value == "";
        m_LineImage.Alpha = isHeading ? 0 : 1;
        m_HeadingRichText.Text = isHeading ? name : "";
        m_NameRichText.Text = isHeading ? "" : name;
        m_ValueRichText.Text = value;
    }
}
