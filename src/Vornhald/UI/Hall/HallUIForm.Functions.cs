namespace Vornhald.UI;

// What the places of the hall do.
public sealed partial class HallUIForm
{
    /// <summary>The screens of the places by their names.</summary>
    static readonly Dictionary<string, string> functions = new()
    {
        ["Quendrel"] = "MapOverseaUIForm",
        ["HeroManager"] = "OverseasHeroManageUIForm",
        ["WeaponManager"] = "WeaponWorkingUIForm",
        ["GlobalEnhancement"] = "GlobalEnhancementOverSeaUIForm",
        ["Task"] = "DailyWeeklyOverSeaTaskUIForm",
        ["Bartending"] = "BartendingUIForm",
        ["CdPlayer"] = "CdPlayerUIForm",
        ["Collection"] = "CollectionUIForm",
        ["Pet"] = "PetUIForm",
        ["AirDrop"] = "AirDropUIForm",
        ["ColdDrinkTruck"] = "SummerDrinkUIForm",
        ["Ranks"] = nameof(ChaoticSpaceUIForm),
    };

    public static bool Knows(string functionName) =>
        functions.TryGetValue(functionName, out string? form) && UIForms.Find(form) != null;

    /// <summary>Null for a name that means nothing here.</summary>
    public static Type? ScreenOf(TouchFunction touched) => functions.TryGetValue(touched.FunctionName, out string? form) ? UIForms.Find(form) : null;

    public static void OnClickFunction(TouchFunction touched)
    {
        if (ScreenOf(touched) is not { } type)
            return;
        if (type == typeof(ChaoticSpaceUIForm))
            ChaoticSpaceUIForm.Visit().Forget(); // who isn't on the boards yet signs first
        else if (type == typeof(MapOverseaUIForm))
            GoOut().Forget();
        else
            UIComponent.Current.Open(type);
    }

    /// <summary>Whoever goes out is caught first, unless the player looks at something else meanwhile.</summary>
    static async Task GoOut()
    {
        if (GameHost.Current.Hall?.Walker is not { IsHeld: false } hero)
            return;
        await hero.Catch();
        if (UIComponent.Current.Top is HallUIForm)
            UIComponent.Current.Open<MapOverseaUIForm>();
        else
            await hero.PutDown();
    }
}
