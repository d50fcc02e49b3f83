namespace Vornhald.UI;

/// <summary>One reward of any kind: its picture, its rarity, its name and how many. Pressing it tells more.</summary>
public sealed class RewardItem : UIGroupBase, ITakes<RewardBaseConfig>
{
    [At("RewardIcon/RewardIconPicture")] Image m_RewardIconImage;
    Button m_RewardIconButton;
    Image m_NumBgImage;
    RichText m_RewardNumRichText;
    RichText m_RewardNameRichText;
    Image m_RarityImage;
    Image m_PartBadgeImage;
    [At("PartBadge/PartIcon")] Image m_PartIconImage;
    [At("")] CanvasGroup m_RewardItemCanvasGroup;
    [At("")] SpriteList m_Frames;

    public RewardBaseConfig? Reward { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        if (UserData is RewardBaseConfig reward)
            ShowReward(reward);
    }

    /// <summary>Nothing of the reward before stays.</summary>
    public void ShowReward(RewardBaseConfig? reward)
    {
        Release();
        Reward = reward;
        m_RewardIconButton.ClearClicks();
        m_NumBgImage.Object.Active = false;
        m_RewardNumRichText.Text = m_RewardNameRichText.Text = "";
        var part = reward as WeaponPartRewardConfig;
        Bind.Sprite(this, m_RewardIconImage, part?.GetWeaponIcon() ?? reward?.GetItemIcon() ?? default);
        Bind.Sprite(this, m_PartIconImage, part?.GetItemIcon() ?? default);
        m_PartBadgeImage.Object.Active = part != null;
        if (reward == null)
            return;
        PropRarity rarity = reward.GetRarity();
        m_RarityImage.Sprite = m_Frames.Sprites[rarity == PropRarity.None ? 0 : (int)rarity];
        m_RewardNameRichText.Text = reward.GetFullName(UIComponent.Current.Texts);
        m_RewardIconButton.Do(() => TellMore(reward));
        if (CountOf(reward) is { } count)
            ShowRewardCount(count);
    }

    /// <summary>Where arrow keys go from answer to answer, its picture is none of them.</summary>
    public void StandAside() => m_RewardIconButton.Object.Tag = KeyFocus.Aside;

    /// <summary>Where a press anywhere leads on, one on its picture does, too. Whoever holds that down, or has chosen it by the keys, reads.</summary>
    public void LeadOn(Button onward) => LeadOn(m_RewardIconButton, Reward!, onward);

    internal static void LeadOn(Button picture, RewardBaseConfig reward, Button onward)
    {
        picture.Object.Tag = KeyFocus.Aside;
        picture.ClearClicks();
        picture.Repeat(async () =>
        {
            if (picture.IsPressed)
                await TellMore(reward);
            else
                onward.Press();
        });
    }

    /// <summary>People are seen as a whole.</summary>
    static Task TellMore(RewardBaseConfig reward)
    {
        HeroDatabase heroes = Content.Heroes;
        return reward is HeroRewardConfig hero && heroes.Find(hero.HeroGuid) is { } config ? HeroPreviewUIForm.Visit(config)
            : reward is HeroSkinRewardConfig look && heroes.Find(look.HeroGuid)?.FindSkin(look.HeroSkinGuid) is { } skin ? SkinPreviewUIFrom.Visit(skin)
            : reward is PetRewardConfig pet ? ShowPetDetailUIForm.Visit(pet)
            : RewardDetailPage.Visit(reward);
    }

    /// <summary>Null for what is there or isn't, and for what speaks for itself.</summary>
    static int? CountOf(RewardBaseConfig reward) => reward switch
    {
        HeroExpRewardConfig or DoubleCoinTicketRewardConfig => null,
        MedalRewardConfig => 1,
        BlindBoxTicketRewardConfig ticket => ticket.Count,
        _ => reward.CanAccumulate() ? reward.GetCount() : null,
    };

    public void ShowRewardCount(int count)
    {
        m_RewardNumRichText.Text = count.InDigits();
        m_NumBgImage.Rect.SizeDelta = new Vector2(m_RewardNumRichText.PreferredWidth + 20, 40);
        m_NumBgImage.Object.Active = true;
    }

    public void HideName() => m_RewardNameRichText.Object.Active = false;

    public void HideNameAndNum()
    {
        HideName();
        m_NumBgImage.Object.Active = m_RewardNumRichText.Object.Active = false;
    }

    /// <summary>Takes the colour away: claimed already, or not to be had.</summary>
    public void MaskReward()
    {
        foreach (Graphic graphic in SceneObject.GetAll<Graphic>())
        {
            graphic.Grey = 1;
            graphic.Alpha = 0.45f;
        }
    }
}
