namespace Vornhald.UI;

/// <summary>Behind the bar: ingredients of the night become drinks for the next one.</summary>
public sealed class BartendingUIForm : BaseUIForm
{
    [At("TopBar/Return")] Button m_ReturnButton;
    [At("Bench/Slots/Slot_{0}")] BenchSlot[] m_Slots;
    [At("Bench/Held/Drink_{0}")] Button[] m_Drinks;
    RichText m_HeldTextRichText;
    [At("Bench/Hint")] RichText m_HintRichText;
    [At("Bench/Buttons/Free")] Button m_FreeButton;
    [At("Bench/Buttons/Mix")] Button m_MixButton;
    [At("Tabs/Row/Recipes")] Toggle m_RecipesToggle;
    ScrollRect m_ItemScrollViewScrollRect;
    ScrollRect m_RecipeScrollViewScrollRect;
    RectTransform m_EmptyRectTransform;

    readonly List<Guid> bench = [];
    List<BartendMateralItem> cells = [];

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    static BartendingData Bar => Account.Instance.BartendingData;
    static List<BartendPossessEffectData> Held => Bar.PossessBartendPossessEffectiveDataList;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ReturnButton.Do(Close);
        m_FreeButton.Click += Draw;
        m_MixButton.Click += () => Mix([.. bench]);
        m_RecipesToggle.ValueChanged += _ =>
        {
            Sounds.Play(Sounds.Click);
            ShowList();
        };
        for (int i = 0; i < m_Drinks.Length; i++)
        {
            int place = i;
            m_Drinks[i].Click += () => UIComponent.Current.Open<BartendingLiquorUIForm>(userData: (LiquorItemOpenType.HallUIForm, Held[place]));
        }
        RegisterUIMessageReceiver(UIMessageKey.ShowLiquorIcon, _ => ShowBench());
        Restock();
    }

    /// <summary>How many of a material are on the bench.</summary>
    public int Placed(Guid material) => bench.Count(unit => unit == material);

    public void Place(Guid material)
    {
        if (bench.Count == Mixing.MostUnits || Placed(material) == Account.Instance.MaterialPackData.GetMaterialCount(material))
            return;
        Sounds.Play(Sounds.Click);
        bench.Add(material);
        ShowBench();
    }

    public void TakeBack(int place)
    {
        Sounds.Play(Sounds.Click);
        bench.RemoveAt(place);
        ShowBench();
    }

    void Restock()
    {
        bench.Clear();
        ShowBench();
        ShowList();
    }

    void ShowList()
    {
        bool recipes = m_RecipesToggle.IsOn;
        m_ItemScrollViewScrollRect.Object.Active = !recipes;
        m_RecipeScrollViewScrollRect.Object.Active = recipes;
        if (recipes)
        {
            BartendingFormula[] known = [.. Mixing.Recipes.Where(static recipe => Bar.BartendingFormulaItemDatas.Contains(recipe.Guid))
                .OrderByDescending(static recipe => Bar.BartendingCollectFormulaItemDatas.Contains(recipe.Guid))];
            m_EmptyRectTransform.Object.Active = known.Length == 0;
            m_HintRichText.Text = Ls("Bartend.Known", known.Length, Mixing.Recipes.Count());
            Cells.Fill<BartendForfumaItem>(this, m_RecipeScrollViewScrollRect.Content!, known).Forget();
        }
        else
            FillShelf().Forget();
    }

    async Task FillShelf()
    {
        BartendingRawMaterial[] owned = [.. Database.Get<MaterialBaseDatabase>()!.GetMaterials<BartendingRawMaterial>()
            .Where(static material => Account.Instance.MaterialPackData.GetMaterialCount(material.Guid) > 0).OrderBy(static material => material.PropRarity)];
        m_EmptyRectTransform.Object.Active = owned.Length == 0;
        cells = await Cells.Fill<BartendMateralItem>(this, m_ItemScrollViewScrollRect.Content!, owned);
        cells.ForEach(static cell => cell.Refresh());
    }

    void ShowBench()
    {
        for (int i = 0; i < m_Slots.Length; i++)
            m_Slots[i].Show(this, i, i < bench.Count ? Database.Get<MaterialBaseDatabase>()!.Find(bench[i]) : null);
        cells.ForEach(static cell => cell.Refresh());
        for (int i = 0; i < m_Drinks.Length; i++)
        {
            m_Drinks[i].Object.Active = i < Held.Count;
            if (i < Held.Count)
                m_Drinks[i].Object.Find("Label")!.Get<RichText>()!.Text = LiquorText.Name(Held[i]);
        }
        m_HeldTextRichText.Object.Active = Held.Count > 0;
        m_MixButton.Interactable = Mixing.CanHold && bench.Count >= Mixing.FewestUnits;
        m_MixButton.Object.Find("Label")!.Get<RichText>()!.Text = Ls(Held.Count switch
        {
            0 => "Bartend.Mix", 1 => "Bartend.ExtraBartend", _ => "Bartend.Enough",
        });
        m_FreeButton.Interactable = Held.Count == 0;
        m_FreeButton.Object.Find("Label")!.Get<RichText>()!.Text = Ls(Bar.FreeBartendingCount > 0 ? "Bartend.Free" : "Bartend.FreeAds");
    }

    /// <summary>The second drink costs a video besides what is in it.</summary>
    public void Mix(IReadOnlyCollection<Guid> units)
    {
        if (Held.Count == 0)
            Serve(Mixing.Mix(units));
        else if (Mixing.Holds(Mixing.FindRecipe(units)))
            Dialogs.Tell(Ls("Tip"), Ls("Bartend.SwitchLiquor")).Forget();
        else
            ForVideo(AdPlaceId.ExtraBartend, () => Serve(Mixing.Mix(units)));
    }

    void Draw()
    {
        if (Bar.FreeBartendingCount < 1)
        {
            ForVideo(AdPlaceId.FreeBartend, () => Serve(Mixing.Draw()));
            return;
        }
        Bar.FreeBartendingCount--;
        Serve(Mixing.Draw());
    }

    static void ForVideo(AdPlaceId place, Action reward)
    {
        var video = new RewardVideoPlayEvent();
        video.Reward += _ => reward();
        Main.ShowRewardVideo(place, video);
    }

    void Serve(BartendPossessEffectData? drink)
    {
        if (drink == null)
            return;
        GameHost.Current.SaveAccount();
        Sounds.Play("event:/UI/Button/Button-UnlockSuccess");
        Restock();
        UIComponent.Current.Open<BartendingLiquorUIForm>(userData: (LiquorItemOpenType.OpenIn, drink));
    }
}
