using SkiaSharp;

namespace Vornhald.UI;

// What the hero has gained, and his gauge.
public sealed partial class BattleInfoUIForm
{
    const float BarSeconds = 0.3f;

    RichText m_LevelRichText;
    RichText m_ExpAmountRichText;
    [At("Exp/Fill")] Image m_FillImage;
    Image m_WaterFillImage;
    [At("EquipmentRoot/EquipmentItem_{0}")] EquipmentItem[] m_EquipmentItems;
    RectTransform m_BossHpBarRootRectTransform;
    RectTransform m_ItemIndicatorRootRectTransform;
    [At("Fanaticism/FanaticismFill_{0}")] Image[] m_FanaticismFills;
    [At("Fanaticism/Locked")] Image m_LockedImage;

    /// <summary>A weapon keeps the slot that it was first given.</summary>
    readonly Dictionary<WeaponDetail, EquipmentItem> slots = [];
    int shownLevel;

    void FollowGains()
    {
        gains.OnExpChanged += ShowExp;
        gains.OnCoinChanged += ShowCoin;
        gains.OnItemChanged += RefreshItem;
        WhenReleased(() =>
        {
            gains.OnExpChanged -= ShowExp;
            gains.OnCoinChanged -= ShowCoin;
            gains.OnItemChanged -= RefreshItem;
        });
        ShowExp();
        ShowCoin();
        foreach (EquipmentItem slot in m_EquipmentItems)
            slot.SceneObject.Active = false;
        RefreshItem();
        RefreshEndlessWeapon();
    }

    void ShowCoin() => gains.ShowCoin(m_CoinLabelRichText);

    void ShowExp()
    {
        if (gains.Level != shownLevel)
        {
            m_LevelRichText.Text = (shownLevel = gains.Level).InDigits();
            m_FillImage.FillAmount = 0;
        }
        float share = Math.Clamp(gains.Exp / gains.LevelUpNeed(gains.Level + 1), 0, 1);
        Tween.Run(m_FillImage, nameof(ShowExp), m_FillImage.FillAmount, share, BarSeconds, value =>
        {
            m_FillImage.FillAmount = m_WaterFillImage.FillAmount = value;
            m_ExpAmountRichText.Text = (MathF.Floor(value * 100) / 100).Written("P0");
        }).Forget();
        Swell().Forget();
    }

    /// <summary>The bar lights up and settles again. More of it while it does changes nothing.</summary>
    async Task Swell()
    {
        const float Light = 0.35f, SwellSeconds = 0.2f, SettleSeconds = 0.6f;
        if (m_WaterFillImage.Alpha > 0)
            return;
        await m_WaterFillImage.Fade(Light, SwellSeconds);
        await m_WaterFillImage.Fade(0, SettleSeconds);
    }

    public void RefreshItem()
    {
        foreach (WeaponDetail lost in slots.Keys.Where(weapon => !gains.WeaponDictionary.Contains(weapon)).ToArray())
        {
            slots[lost].SceneObject.Active = false;
            slots.Remove(lost);
        }
        int place = 0;
        foreach (WeaponDetail weapon in gains.WeaponDictionary.OrderBy(static weapon => weapon.Index))
        {
            if (!slots.ContainsKey(weapon) && place < m_EquipmentItems.Length)
                slots[weapon] = m_EquipmentItems[place];
            place++;
            if (!slots.TryGetValue(weapon, out EquipmentItem? slot))
                continue;
            slot.SceneObject.Active = true;
            slot.RefreshData(weapon, showDetail: true);
        }
    }

    /// <summary>Shows where the hero can't carry a weapon, be it for a drink or in an endless run.</summary>
    public void RefreshEndlessWeapon()
    {
        int open = Director.IsEndless ? gains.MaxWeaponCount : m_EquipmentItems.Length - Director.LiquorData.MuteWeaponCount;
        for (int i = open; i < m_EquipmentItems.Length; i++)
            m_EquipmentItems[i].SceneObject.Active = true;
        for (int i = 0; i < m_EquipmentItems.Length; i++)
            m_EquipmentItems[i].LockImage.Object.Active = i >= open;
    }

    void ShowFanaticism()
    {
        const float Thaws = 1.5f; // the lock goes slowly
        if (!Battle.World.TryGet(Hero, out FanaticismData gauge))
            return;
        bool isOn = Battle.World.Has<FanaticismStatus>(Hero), rests = !isOn && gauge.ColdDownTimer > 0;
        m_LockedImage.Object.Active = rests;
        m_LockedImage.Alpha = Math.Min(1, gauge.ColdDownTimer / Thaws);
        float value = isOn ? 1 : rests ? 0 : gauge.Value;
        for (int i = 0; i < m_FanaticismFills.Length; i++)
        {
            m_FanaticismFills[i].FillAmount = value * m_FanaticismFills.Length - i;
            m_FanaticismFills[i].Color = isOn ? Palette.Mustard : SKColors.White;
        }
    }
}
