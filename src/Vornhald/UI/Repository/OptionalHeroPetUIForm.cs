namespace Vornhald.UI;

/// <summary>One of several heroes or pets, as the player likes. Whom he has already is exchanged. Answers whether he chose.</summary>
public sealed class OptionalHeroPetUIForm : BaseUIForm<OptionalHeroPetMaterial>, IAnswers<bool>
{
    RichText m_TitleRichText;
    [At("Window/Choices/Content")] RectTransform m_ContentRectTransform;
    RichText m_SelectElementTextRichText;
    Button m_ConfirmButton;
    Button m_CancelButton;

    readonly TaskCompletionSource<bool> answer = new();
    List<OptionalHeroPetItem> cells = [];
    RewardBaseConfig? selected;

    public Task<bool> Answer => answer.Task;
    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        OptionalHeroPetMaterial chest = Given;
        m_TitleRichText.Text = Ls(chest.IsHero ? "OptionalHeroPet.Hero" : "OptionalHeroPet.Pet");
        m_ConfirmButton.Interactable = false;
        m_ConfirmButton.Do(Confirm);
        m_CancelButton.Do(Close);
        LoadChoices(chest).Forget();
    }

    async Task LoadChoices(OptionalHeroPetMaterial chest) =>
        cells = await OptionalHeroPetItem.Fill(this, m_ContentRectTransform, chest.OptionalRewards);

    public void SelectItem(RewardBaseConfig reward)
    {
        selected = reward;
        cells.ForEach(cell => cell.Select(reward));
        m_SelectElementTextRichText.Text = Text(reward.GetItemName());
        m_ConfirmButton.Interactable = true;
    }

    async Task Confirm()
    {
        IReadOnlyList<RewardBaseConfig> granted = Claim.Pay([selected!], () => Given.UseUp(1), popup: false);
        answer.TrySetResult(true);
        await Close();
        Payout.Show([.. granted]);
    }
}

/// <summary>One to choose. Its picture tells more when it is pressed.</summary>
public sealed class OptionalHeroPetItem : Cell<RewardBaseConfig>
{
    [At("")] Button m_UnselectedButton;
    RectTransform m_SelectedRectTransform;
    RewardItem m_RewardItem;
    RectTransform m_OwnedRectTransform;

    RewardBaseConfig reward = null!;

    public override void OnInit()
    {
        base.OnInit();
        reward = Given;
        m_UnselectedButton.Click += () => ((OptionalHeroPetUIForm)Parent).SelectItem(reward);
        m_RewardItem.ShowReward(reward);
        m_RewardItem.StandAside();
    }

    /// <summary>A hero can be hired meanwhile, out of his picture.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        m_OwnedRectTransform.Object.Active = reward switch
        {
            HeroRewardConfig hero => Account.Instance.HeroData.GetHeroItemData(hero.HeroGuid) != null,
            PetRewardConfig pet => Account.Instance.PetData.GetPetItemData(pet.PetGuid) != null,
            _ => false,
        };
    }

    public void Select(RewardBaseConfig chosen) => m_SelectedRectTransform.Object.Active = reward == chosen;
}
