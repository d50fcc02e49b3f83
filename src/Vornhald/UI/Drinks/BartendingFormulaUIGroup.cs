namespace Vornhald.UI;

/// <summary>The book of drinks that were found by trying. It mixes them again.</summary>
public sealed class BartendingFormulaUIGroup : UIGroupBase
{
    [At("TopBar/Return")] Button m_ReturnButton;
    [At("Head/View/CollectDesc")] RichText m_CollectDescRichText;
    [At("Head/View/Hint")] RichText m_HintRichText;
    [At("Head/View/Glasses/Glass_{0}")] Image[] m_Glasses;
    [At("Tabs/AllFormulas")] Button m_AllButton;
    [At("Tabs/CollectFormulas")] Button m_FavouritesButton;
    ScrollRect m_FormulaScrollViewScrollRect;
    [At("Nothing")] RectTransform m_NothingRectTransform;
    [At("Host/Words")] RichText m_WordsRichText;
    [At("Pocket/Held/Free_{0}/Drink")] DrinkPicture[] m_Held;
    Button m_ForfumaClickButton;
    Button m_ExtraForfumaClickButton;

    List<BartendForfumaItem> cells = [];
    BartendingFormula? chosen;
    bool onlyFavourites;

    static BartendingData Data => Account.Instance.BartendingData;
    static BartendingFormula[] Known => [.. Bartender.Recipes.Where(static recipe => Data.BartendingFormulaItemDatas.Contains(recipe.Guid))];

    public override void OnInit()
    {
        base.OnInit();
        m_ReturnButton.Click += () => Close();
        m_AllButton.Click += () => Choose(favourites: false);
        m_FavouritesButton.Click += () => Choose(favourites: true);
        m_ForfumaClickButton.Do(Mix);
        m_ExtraForfumaClickButton.Do(Mix);
        RegisterUIMessageReceiver(TavernNews.DrinksChanged, Refresh);
    }

    protected override void OnOpen()
    {
        // What is known stands in front; the rest of the shelf is dark.
        BartendingFormula[] known = Known, shelf = [.. known.TakeLast(m_Glasses.Length - 1), .. Bartender.Recipes.Except(known)];
        m_CollectDescRichText.Text = Ls("Bartend.Count", known.Length, Bartender.Recipes.Count);
        m_HintRichText.Object.Active = known.Length < Bartender.Recipes.Count;
        BartendingFormula? unknown = Bartender.Recipes.Except(known).OrderBy(static recipe => BartendForfumaItem.Missing(recipe) > 0).FirstOrDefault();
        m_WordsRichText.Text = unknown == null ? Ls("Bartend.AllKnown") : Ls("Bartend.Whisper", string.Join(Ls("Claim.Comma"),
            Bartender.Units(unknown).Select(static unit => Text(Content.Materials.Find(unit)!.Name))));
        for (int i = 0; i < m_Glasses.Length; i++)
        {
            Bind.Sprite(this, m_Glasses[i], shelf.ElementAtOrDefault(i)?.IconReference ?? default, fadeSeconds: 0);
            m_Glasses[i].Color = PetItem.Shade(known.Contains(shelf.ElementAtOrDefault(i)));
        }
        Choose(favourites: false);
    }

    async void Choose(bool favourites)
    {
        onlyFavourites = favourites;
        BartendingFormula[] shown = [.. Known.Where(recipe => !favourites || Data.BartendingCollectFormulaItemDatas.Contains(recipe.Guid))];
        chosen = shown.FirstOrDefault(static recipe => BartendForfumaItem.Missing(recipe) == 0) ?? shown.FirstOrDefault();
        m_NothingRectTransform.Object.Active = shown.Length == 0;
        cells = [];
        Refresh();
        cells = await BartendForfumaItem.Fill(this, m_FormulaScrollViewScrollRect.Content!, shown);
        Refresh();
    }

    public void Select(BartendingFormula recipe)
    {
        Sounds.Play(Sounds.Tab);
        chosen = recipe;
        Refresh();
    }

    /// <summary>A favourite, or no longer.</summary>
    public void Mark(BartendingFormula recipe)
    {
        if (!Data.BartendingCollectFormulaItemDatas.Remove(recipe.Guid))
            Data.BartendingCollectFormulaItemDatas.Add(recipe.Guid);
        GameHost.Current.SaveAccount();
        Refresh();
    }

    void Refresh()
    {
        cells.ForEach(cell => cell.Refresh(chosen));
        ShowTab(m_AllButton, !onlyFavourites, Ls("Bartend.All"));
        ShowTab(m_FavouritesButton, onlyFavourites, Ls("Bartend.Favourites", Data.GetCollectFormulaCount()));
        for (int i = 0; i < m_Held.Length; i++)
            m_Held[i].Show(Bartender.Held.ElementAtOrDefault(i));
        int held = Bartender.Held.Count;
        bool canMix = chosen != null && BartendForfumaItem.Missing(chosen) == 0 && held < Bartender.MostDrinks;
        m_ForfumaClickButton.Object.Active = held == 2 || held == 0 && chosen != null;
        m_ExtraForfumaClickButton.Object.Active = held == 1;
        m_ForfumaClickButton.Interactable = m_ExtraForfumaClickButton.Interactable = canMix;
        m_ForfumaClickButton.Object.SetLabel(held == 2 || chosen == null ? Ls("Bartend.Full") : Ls("Bartend.Mix", Text(chosen.Name)));
        m_ExtraForfumaClickButton.ShowPrice(AdPlaceId.FormulaExtraBartend, Ls("Bartend.ExtraBartend"));
    }

    static void ShowTab(Button tab, bool isOn, string label)
    {
        tab.Object.Find("Base")!.Active = isOn;
        tab.Object.SetLabel(label);
        tab.Object.Find("Label")!.Get<RichText>()!.Color = isOn ? Palette.Ink : SkiaSharp.SKColors.White;
    }

    async Task Mix()
    {
        await ((BartendingUIForm)Parent).Mix([.. Bartender.Units(chosen!)], AdPlaceId.FormulaExtraBartend);
        Refresh();
    }
}

/// <summary>A known drink.</summary>
public sealed class BartendForfumaItem : Cell<BartendingFormula>
{
    const string Enough = "green", TooFew = "#FF9F8C";

    [At("")] Button m_SelectButton;
    RectTransform m_HighLightBaseRectTransform;
    Image m_ForfumaIconImage;
    RectTransform m_LacksRectTransform;
    RichText m_ForfumaNameRichText;
    RichText m_DescRichText;
    [At("Line/ForfumaDesc")] RichText m_ForfumaDescRichText;
    Button m_CollectIconButton;
    [At("CollectIcon/Star")] Image m_StarImage;

    BartendingFormula recipe = null!;

    static int Have(BartendingFormulaItem line) => Account.Instance.MaterialPackData.GetMaterialCount(line.RawMaterialGuid);

    /// <summary>How many ingredients the player has too few.</summary>
    public static int Missing(BartendingFormula recipe) => recipe.BartendingFormulaItems.Sum(static line => Math.Max(0, line.MaxCount - Have(line)));

    public override void OnInit()
    {
        base.OnInit();
        recipe = Given;
        var book = (BartendingFormulaUIGroup)Parent;
        m_SelectButton.Click += () => book.Select(recipe);
        m_CollectIconButton.Click += () => book.Mark(recipe);
        Bind.Sprite(this, m_ForfumaIconImage, recipe.IconReference, fadeSeconds: 0);
        m_ForfumaNameRichText.Text = Text(recipe.Name);
        m_DescRichText.Text = TextMarks.ReplaceHighlight(Text(recipe.Desc));
    }

    public void Refresh(BartendingFormula? chosen)
    {
        int missing = Missing(recipe);
        m_HighLightBaseRectTransform.Object.Active = recipe == chosen;
        m_LacksRectTransform.Object.Active = missing > 0;
        m_LacksRectTransform.Object.SetLabel(Ls("Bartend.Short", missing));
        m_ForfumaDescRichText.Text = string.Join(" + ", recipe.BartendingFormulaItems.Select(static line =>
            $"{Text(Content.Materials.Find(line.RawMaterialGuid)!.Name)} "
            + $"<color={(Have(line) < line.MaxCount ? TooFew : Enough)}>{Have(line)}</color>/{line.MaxCount}"));
        m_StarImage.Color = Account.Instance.BartendingData.BartendingCollectFormulaItemDatas.Contains(recipe.Guid) ? Palette.Mustard : new(0x0F, 0x2D, 0x37);
    }
}
