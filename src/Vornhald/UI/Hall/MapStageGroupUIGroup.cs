using SkiaSharp;

namespace Vornhald.UI;

/// <summary>One map in full: what it is like, and its modes, from which the battle is entered.</summary>
public sealed class MapStageGroupUIGroup : Cell<MapConfig>
{
    Button m_ReturnButton;
    RichText m_txtTitleNameRichText;
    RichText m_txtShortDescRichText;
    Image m_imgIconTopImage;
    RichText m_WordsRichText;
    RectTransform m_OverseaEnterButtonGroupRectTransform;

    Button m_SearchDropButton;

    MapUIForm Form => (MapUIForm)Parent;
    ButtonLook? ordinary;

    public override void OnInit()
    {
        base.OnInit();
        m_ReturnButton.Click += () =>
        {
            Sounds.Play("event:/UI/Button/Button-Close");
            Form.ShowSelectMapGroup();
        };
        m_SearchDropButton.Click += () => MapDropUIForm.Open(Given);
    }

    protected override void OnOpen()
    {
        MapConfig map = Given;
        m_SearchDropButton.Object.Active = MapDropUIForm.HasAny(map);
        m_txtTitleNameRichText.Text = Text(map.Name);
        m_txtShortDescRichText.Text = Text(map.MapAttrDesc);
        m_WordsRichText.Text = Text(map.MapDetailedDesc);
        Bind.Sprite(this, m_imgIconTopImage, map.IconReference);
        foreach (SceneObject entry in m_OverseaEnterButtonGroupRectTransform.Object.Children)
        {
            var night = new MapNight(map, Enum.Parse<MapMode>(entry.Name));
            entry.Active = night.Exists;
            if (entry.Active)
                ShowMode(entry, night);
        }
    }

    void ShowMode(SceneObject entry, MapNight night)
    {
        (MapConfig map, MapMode mode) = night;
        entry.Find("Next")!.Active = night.IsNext;
        entry.Find("Won")!.Active = night.IsWon;
        entry.Find("View/Shade")!.Active = !night.IsOpen;
        entry.Find("Mode")!.Get<RichText>()!.Text = night.ModeName;
        ShowText("EnableDesc", night.IsOpen, Ls($"Map.Mode.{mode}"));
        ShowText("DisableDesc", !night.IsOpen, night.WayThere);
        ShowText("Facts/Time", night.BestSeconds > 0, $"<sprite name=clock> {night.BestSeconds.AsClock()}");
        ShowText("Facts/Coins", night.MoreCoins > 0, $"<sprite name=coin> +{night.MoreCoins.Written("0%")}");
        ShowFirstReward(entry.Find("First")!, map.CompletionReward.GetValueOrDefault(mode), night.IsWon);
        Button enter = entry.Find("Btn")!.Get<Button>()!;
        ordinary ??= enter.Look;
        enter.Look = night.IsNext ? Form.MainLook : ordinary;
        enter.Interactable = night.IsOpen;
        RichText label = enter.Object.Find("Label")!.Get<RichText>()!;
        label.Color = night.IsNext ? Palette.Ink : SKColors.White;
        enter.ClearClicks();
        enter.Do(() => night.Enter(Form.GoOut));

        void ShowText(string name, bool isShown, string text)
        {
            SceneObject line = entry.Find(name)!;
            line.Active = isShown;
            line.Get<RichText>()!.Text = text;
        }
    }

    /// <summary>What the first victory pays. Modes without such a reward show none.</summary>
    void ShowFirstReward(SceneObject first, RewardBaseConfig? reward, bool isPaid)
    {
        first.Active = reward != null;
        if (reward == null)
            return;
        first.Find("Gem")!.Active = !isPaid;
        Bind.Sprite(this, first.Find("Gem")!.Get<Image>()!, reward.GetItemIcon(), fadeSeconds: 0);
        first.Find("RewardNum")!.Get<RichText>()!.Text = reward.GetCount() > 1 && !isPaid ? reward.GetCount().InDigits() : "";
        first.Find("Received")!.Active = isPaid;
        Button more = first.Find("Button")!.Get<Button>()!;
        more.Interactable = !isPaid;
        more.ClearClicks();
        more.Click += () => (Form as MapOverseaUIForm)?.RewardShowPage.Show(reward);
    }
}
