namespace Vornhald.UI;

/// <summary>Whoever learns or grows from what is picked.</summary>
public interface ITakesExp
{
    /// <summary>Whether one more would be of any use.</summary>
    bool HasRoom { get; }
    /// <summary>What is picked has changed.</summary>
    void RefreshUpgradePreview();
}

/// <summary>Some material that brings experience. A press adds one, a long press many.</summary>
public abstract class ExpItem : Cell<ExpMaterial>
{
    Image m_IconImage;
    [At("")] Button m_SelectButton;
    Button m_RemoveButton;
    RichText m_CountRichText;
    RichText m_ExpRichText;
    RectTransform m_HighLightRectTransform;

    int owned;

    public ExpMaterial Material { get; private set; } = null!;
    public int Count { get; private set; }

    /// <summary>All that the player has of a kind.</summary>
    public static IEnumerable<T> Owned<T>() where T : ExpMaterial =>
        Content.Materials.GetMaterials<T>().Where(static material => Account.Instance.MaterialPackData.GetMaterialCount(material.Guid) > 0);

    /// <summary>The experience that is picked.</summary>
    public static int Sum(IEnumerable<ExpItem> cells) => cells.Sum(static cell => cell.Count * cell.Material.Exp);

    /// <summary>Of what is picked, puts back all that a larger one has made needless. False when nothing was.</summary>
    public static bool PutBack(IEnumerable<ExpItem> cells, int tooMuch)
    {
        bool any = false;
        foreach (ExpItem cell in cells.OrderByDescending(static cell => cell.Material.Exp))
        {
            int needless = Math.Min(cell.Count, tooMuch / cell.Material.Exp);
            cell.Count -= needless;
            tooMuch -= needless * cell.Material.Exp;
            any |= needless > 0;
        }
        return any;
    }

    /// <summary>What is picked is used up for whoever learns from it.</summary>
    public static bool Use(IReadOnlyCollection<ExpItem> cells, Action<int> learn) =>
        Deal.Run(new Price([.. cells.Select(static cell => (cell.Material.Guid, cell.Count))]), [], () => learn(Sum(cells)));

    public override void OnInit()
    {
        base.OnInit();
        Material = Given;
        owned = Account.Instance.MaterialPackData.GetMaterialCount(Material.Guid);
        Bind.Sprite(this, m_IconImage, Material.IconReference);
        m_ExpRichText.Text = $"+{Material.Exp.InDigits()}";
        m_RemoveButton.Click += () => Change(-1);
        m_SelectButton.Repeat(() => Change(1));
        Refresh();
    }

    void Change(int by)
    {
        var taker = (ITakesExp)Parent;
        if (by > 0 && (Count >= owned || !taker.HasRoom))
            return;
        Count += by;
        Sounds.Play(by > 0 ? "event:/UI/Button/Button-Enable" : Sounds.Error);
        taker.RefreshUpgradePreview();
    }

    public void Refresh()
    {
        m_CountRichText.Text = Count > 0 ? $"{TextMarks.Highlighted(Count.InDigits())}/{owned.InDigits()}" : owned.InDigits();
        m_HighLightRectTransform.Object.Active = m_RemoveButton.Object.Active = Count > 0;
    }
}
