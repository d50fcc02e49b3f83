namespace Vornhald.UI;

/// <summary>A place of the hall where the hero opens a screen.</summary>
public sealed record TouchFunction(string FunctionName, Type Screen, AssetRef Icon)
{
    /// <summary>Whether this edition has the screen.</summary>
    public bool IsThere => UIForms.Find(Screen.Name) != null;
    /// <summary>Where it is; most places are called like what they do.</summary>
    public string Place { get; init; } = FunctionName;
    public bool IsOutside { get; init; }
    /// <summary>Whether he could go out better prepared. That calls him until he has been there.</summary>
    public Func<bool> HasOffer { get; init; } = static () => false;
    /// <summary>Whether something can be used or taken there now. That calls him as long as it waits; to have got something is no news.</summary>
    public Func<bool> HasNews { get; init; } = static () => false;
    /// <summary>The large button leads there from anywhere, so it has no sign.</summary>
    public bool IsWayOut => FunctionName == "Quendrel";
    /// <summary>What its sign says, or the key of that.</summary>
    public string Sign { get; init; } = "Function." + FunctionName;
    public string Text => Ls(Sign);
}

/// <summary>Such a place with its sign, once it is open, and what calls the player there.</summary>
sealed class HallPlace(TouchFunction function, RectTransform spot, SceneObject sign)
{
    public TouchFunction Function => function;
    /// <summary>Where one stands to use it.</summary>
    public RectTransform Spot => spot;
    public SceneObject Sign => sign;
    public Button Press => sign.Find("Above/Press")!.Get<Button>()!;

    public void ShowName() => sign.Find("Text")!.Get<RichText>()!.Text = function.Text;

    /// <summary>Its sign has sent him there tonight, so he knows what it offers. Who only passes by doesn't.</summary>
    public bool IsKnown { get; set; }

    public bool IsNew => Openings.IsNew(function.Screen.Name);
    public bool HasOffer => !IsKnown && function.HasOffer();
    public bool Calls => IsNew || HasOffer || function.HasNews();
}
