namespace Vornhald.UI;

/// <summary>The chest that a week of orders has filled: which one, and how far. It is paid when it opens.</summary>
[FirstEdition]
public sealed class WeekRewardUIForm : BaseUIForm<(int, int)>
{
    Image m_ChestImage;
    RichText m_NameRichText;
    Button m_OpenButton;

    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        (int index, int level) = Given;
        if (Database.Get<DailyTaskRewardDatabase>().Values.ElementAtOrDefault(index) is not { } chest)
            return;
        Bind.Sprite(this, m_ChestImage, chest.RewardSprite[level - 1]);
        m_NameRichText.Text = Ls("Named", Text(chest.Name), Text(chest.RewardName[level - 1]));
        m_OpenButton.Do(async () =>
        {
            Sounds.Play($"event:/UI/Effect/WeekTreasureChestOpen-Lv{level}");
            await m_ChestImage.Rect.Shake();
            IReadOnlyList<RewardBaseConfig> granted = Claim.Pay(chest.RewardList[level - 1], Account.Instance.DailyTaskData.ReceiveChest, popup: false);
            await Close();
            RewardUIForm.Open(granted);
        });
    }
}
