namespace Vornhald.UI;

/// <summary>The truck on the square. It sells what the season drinks: one at a time.</summary>
public sealed class SummerDrinkUIForm : BaseUIForm, ITakes<DrinkActivityContentConfig>
{
    [At("Panel/Label")] RichText m_TitleRichText;
    [At("Panel/Exit")] Button m_ExitButton;
    Image m_TruckImage;
    ScrollRect m_DrinkScrollViewScrollRect;
    Button m_DrinkButton;
    RichText m_CantDrinkRichText;

    List<SummerDrinkItem> cells = [];
    BartendingFormula chosen = null!;

    protected override FormMotion Motion => new() { Release = true };

    /// <summary>Iced drinks from April to September, hot ones for the rest of the year.</summary>
    public static bool IsWarmOutside => TrustedClock.Now.Month is >= 4 and < 10;

    public static AssetRef Truck => IsWarmOutside ? "scenes/truck-cold" : "scenes/truck-warm";

    static BartendingFormula[] Menu => IsWarmOutside
        ? [.. Content.Recipes.Values.Where(static recipe => recipe.SummerDrink)]
        : [.. Database.Get<ActivityDatabase>().Values.SelectMany(static festival => festival.ContentConfigs).OfType<DrinkActivityContentConfig>().First()
            .DrinkItems.Select(static drink => drink.Value!)];

    public override void OnInit()
    {
        base.OnInit();
        m_ExitButton.Do(Close);
        m_DrinkButton.Do(Drink);
        m_TitleRichText.Text = Ls(IsWarmOutside ? "Truck.Cold" : "Truck.Warm");
        Bind.Sprite(this, m_TruckImage, Truck + "@1.5", fadeSeconds: 0);
        m_DrinkButton.ShowPrice(AdPlaceId.SummerDrink, Ls("Truck.Drink"));
        Offer((UserData as DrinkActivityContentConfig)?.DrinkItems.Select(static drink => drink.Value!).ToArray() ?? Menu);
    }

    async void Offer(BartendingFormula[] menu)
    {
        bool isFull = Bartender.Held.Count >= Bartender.MostDrinks,
            isServed = isFull || Bartender.Held.Exists(drink => menu.Any(recipe => recipe.Guid == drink.Guid));
        m_DrinkButton.Object.Active = !isServed;
        m_CantDrinkRichText.Object.Active = isServed;
        m_CantDrinkRichText.Text = Ls(isFull ? "Truck.Full" : "Truck.Enough");
        if (!isServed)
            Reports.AdExposed(AdPlaceId.SummerDrink);
        chosen = menu[0];
        cells = await SummerDrinkItem.Fill(this, m_DrinkScrollViewScrollRect.Content!, menu);
        SelectDrink(chosen);
    }

    public void SelectDrink(BartendingFormula recipe)
    {
        chosen = recipe;
        cells.ForEach(cell => cell.Mark(recipe));
    }

    async Task Drink()
    {
        if (!await Videos.Pay(AdPlaceId.SummerDrink) || Bartender.Serve(chosen) is not { } drink)
            return;
        Sounds.Play("event:/UI/DrinkMixing/DrinkMixing-Additem");
        await Close();
        BartendingLiquorUIForm.Open(drink);
    }
}

public sealed class SummerDrinkItem : Cell<BartendingFormula>
{
    [At("")] Button m_SelectButton;
    RectTransform m_SelectEffectRectTransform;
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_DescRichText;
    RectTransform m_DrinkedIconRectTransform;

    BartendingFormula recipe = null!;

    public override void OnInit()
    {
        base.OnInit();
        recipe = Given;
        Bind.Sprite(this, m_IconImage, recipe.IconReference, fadeSeconds: 0);
        m_NameRichText.Text = Text(recipe.Name);
        m_DescRichText.Text = TextMarks.ReplaceHighlight(Text(recipe.Desc));
        m_DrinkedIconRectTransform.Object.Active = Bartender.Held.Exists(drink => drink.Guid == recipe.Guid);
        m_SelectButton.Click += () => ((SummerDrinkUIForm)Parent).SelectDrink(recipe);
    }

    public void Mark(BartendingFormula chosen) => m_SelectEffectRectTransform.Object.Active = recipe == chosen;
}
