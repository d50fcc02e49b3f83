namespace Vornhald.UI;

/// <summary>The counter: two or three things in the shaker make a drink for the next night.</summary>
public sealed class BartendingUIForm : PageUIForm
{
    const float ShakeSeconds = 1.1f;

    ScrollRect m_MaterialScrollViewScrollRect;
    RectTransform m_NothingRectTransform;
    [At("Counter/Bench/Unit_{0}")] Button[] m_Bench;
    RectTransform m_ShakerRectTransform;
    Button m_BlendedClickButton;
    Button m_FreeBartendClickButton;
    Button m_ForfumaClickButton;
    RichText m_HeldRichText;
    BartendingFormulaUIGroup m_BartendingFormula;

    readonly List<Guid> units = [];
    readonly HashSet<AdPlaceId> videos = [];
    List<BartendMateralItem> cells = [];
    bool isShaking;

    static BartendingData Data => Account.Instance.BartendingData;

    /// <summary>Whoever has poured something, or looks it up in the book, isn't done.</summary>
    protected internal override bool IsRenewable => base.IsRenewable && units.Count == 0 && !m_BartendingFormula.SceneObject.Active;

    public override void OnInit()
    {
        base.OnInit();
        m_BlendedClickButton.Do(BartendClick);
        m_FreeBartendClickButton.Do(FreeClick);
        m_ForfumaClickButton.Click += () => m_BartendingFormula.Open();
        for (int i = 0; i < m_Bench.Length; i++)
        {
            int place = i;
            m_Bench[i].Click += () => TakeBack(place);
        }
        RegisterUIMessageReceiver(TavernNews.DrinksChanged, Refresh);
        Bartender.StockFirstShelf();
        SpawnAllMaterials().Forget();
        Refresh();
    }

    async Task SpawnAllMaterials()
    {
        BartendingRawMaterial[] owned = [.. Account.Instance.MaterialPackData.Materials.Keys
            .Select(static guid => Content.Materials.Find(guid)).OfType<BartendingRawMaterial>().OrderBy(static material => material.PropRarity)];
        m_NothingRectTransform.Object.Active = owned.Length == 0;
        cells = await BartendMateralItem.Fill(this, m_MaterialScrollViewScrollRect.Content!, owned);
        Refresh();
    }

    public int Left(Guid material) => Account.Instance.MaterialPackData.GetMaterialCount(material) - units.Count(unit => unit == material);

    public void Pour(Guid material)
    {
        if (isShaking || units.Count >= Bartender.MostUnits || Left(material) <= 0)
            return;
        Sounds.Play("event:/UI/DrinkMixing/DrinkMixing-Additem");
        units.Add(material);
        Refresh();
    }

    void TakeBack(int place)
    {
        if (isShaking || place >= units.Count)
            return;
        units.RemoveAt(place);
        Refresh();
    }

    void Refresh()
    {
        for (int i = 0; i < m_Bench.Length; i++)
        {
            MaterialBase? material = i < units.Count ? Content.Materials.Find(units[i]) : null;
            Bind.Sprite(this, m_Bench[i].Object.Find("Icon")!.Get<Image>()!, material?.IconReference ?? default, fadeSeconds: 0);
            m_Bench[i].Interactable = material != null;
        }
        foreach (BartendMateralItem cell in cells)
            cell.Refresh();
        int held = Bartender.Held.Count;
        m_HeldRichText.Text = held switch
        {
            0 => Ls("Bartend.Hint"),
            1 => Ls("Bartend.One"),
            _ => Ls("Bartend.Full"),
        };
        m_BlendedClickButton.Interactable = units.Count >= Bartender.FewestUnits && held < Bartender.MostDrinks;
        m_BlendedClickButton.Object.SetLabel(held == 1 ? Video(AdPlaceId.ExtraBartend, Ls("Bartend.ExtraBartend")) : Ls("Bartend.Blend"));
        m_BlendedClickButton.DimUnless(() => held != 1 || Videos.CanPay(AdPlaceId.ExtraBartend));
        m_FreeBartendClickButton.Interactable = held == 0;
        m_FreeBartendClickButton.DimUnless(() => held != 0 || Data.FreeBartendingCount >= 1 || Videos.CanPay(AdPlaceId.FreeBartend));
        m_FreeBartendClickButton.Object.SetLabel(held == 0 && Data.FreeBartendingCount < 1
            ? Video(AdPlaceId.FreeBartend, Ls("Bartend.FreeBartend")) : Ls("Bartend.FreeBartend"));
    }

    /// <summary>An offer that costs a video. Each counts as shown once a visit.</summary>
    string Video(AdPlaceId place, string text)
    {
        if (videos.Add(place))
            Reports.AdExposed(place);
        return Videos.Label(place, text);
    }

    Task BartendClick() => Mix([.. units], AdPlaceId.ExtraBartend);

    /// <summary>The second drink is paid with a video.</summary>
    public async Task Mix(Guid[] poured, AdPlaceId second)
    {
        if (isShaking)
            return; // one after the other, and each is shown
        if (Bartender.Held.Count == 1)
        {
            if (Bartender.GetFormula(poured) is { } recipe && Bartender.Held[0].Guid == recipe.Guid)
            {
                RightTips.ShowTips(Ls("Bartend.SwitchLiquor"));
                return;
            }
            if (!await Videos.Pay(second))
                return;
        }
        units.Clear();
        await Serve(Bartender.Blend(poured));
        await SpawnAllMaterials();
    }

    async Task FreeClick()
    {
        if (Data.FreeBartendingCount >= 1)
            Data.FreeBartendingCount--;
        else if (!await Videos.Pay(AdPlaceId.FreeBartend))
            return;
        units.Clear();
        await Serve(Bartender.FreeBartend());
    }

    /// <summary>Shakes and serves a drink that is the player's already: whoever leaves meanwhile takes it along.</summary>
    async Task Serve(BartendPossessEffectData? drink)
    {
        CancellationToken left = Released;
        isShaking = true;
        Sounds.Play("event:/UI/DrinkMixing/DrinkMixing-Shake");
        await m_ShakerRectTransform.Shake(34, ShakeSeconds);
        isShaking = false;
        left.ThrowIfCancellationRequested();
        if (drink != null)
            Offer(drink).Forget();
    }

    /// <summary>Whoever doesn't pour it away has had a drink.</summary>
    async Task Offer(BartendPossessEffectData drink)
    {
        await BartendingLiquorUIForm.Visit(drink, Released);
        if (!Bartender.Held.Contains(drink))
            return;
        Account.Instance.AddTaskProgress("Drinking", 1);
        GameHost.Current.SaveAccount();
    }
}

/// <summary>A bottle of the shelf, and how much is left in it.</summary>
public sealed class BartendMateralItem : Cell<BartendingRawMaterial>
{
    [At("")] Button m_PourButton;
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_CountRichText;

    BartendingUIForm Form => (BartendingUIForm)Parent;
    BartendingRawMaterial material = null!;

    public override void OnInit()
    {
        base.OnInit();
        material = Given;
        m_NameRichText.Text = Text(material.Name);
        Bind.Sprite(this, m_IconImage, material.IconReference);
        m_PourButton.Click += () => Form.Pour(material.Guid);
    }

    public void Refresh()
    {
        int left = Form.Left(material.Guid);
        m_CountRichText.Text = left.InDigits();
        m_IconImage.Grey = left > 0 ? 0 : 1;
    }
}
