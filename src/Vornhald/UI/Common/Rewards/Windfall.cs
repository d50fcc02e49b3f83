namespace Vornhald.UI;

/// <summary>Much money that comes by itself flies into the purse: a line of words alone is soon missed.</summary>
public sealed class Windfall : UIGroupBase
{
    const int Pieces = 10, ManyCoins = 2000, ManyEyes = 20;
    const float Seconds = 0.7f, Apart = 0.07f, Bow = 260;
    /// <summary>How far below the upper edge a purse may be, and where that of the hall lies below a page.</summary>
    const float Bar = 280, Corner = 80;

    Template m_PieceTemplate;

    internal static bool IsMuchMoney(RewardBaseConfig reward, int count) => reward switch
    {
        CoinRewardConfig => count >= ManyCoins,
        BindDiamondRewardConfig => count >= ManyEyes,
        _ => false,
    };

    /// <summary>Lets a reward fly from the note that tells of it to the purse; after a night it waits at home.</summary>
    internal static async Task Fly(RewardBaseConfig reward, Vector2 from)
    {
        if (GameHost.Current.Hall == null)
            return;
        Windfall all = await UIComponent.Current.Overlay<Windfall>();
        await Task.WhenAll(Enumerable.Range(0, Pieces).Select(piece => all.Fly(reward.GetItemIcon(), from, piece * Apart)));
    }

    async Task Fly(AssetRef picture, Vector2 from, float delay)
    {
        SceneObject piece = m_PieceTemplate.Make(m_PieceTemplate.Object.Parent!);
        Bind.Sprite(this, piece.Get<Image>()!, picture, fadeSeconds: 0);
        RectTransform? purse = Purse(picture);
        Vector2 to = purse?.Center ?? new Vector2(Corner - WayOut.Aside, UiRoot.CanvasSize.Y - Corner), bow = new(0, Bow * (Luck.Dice.NextSingle() - 0.2f));
        void Place(float share) => piece.Rect().AnchoredPosition = Vector2.Lerp(from, to, share) + 4 * share * (1 - share) * bow - UiRoot.CanvasSize / 2;
        Place(0);
        piece.Rect().Scale = Vector2.Zero;
        piece.Rect().Zoom(1, Apart, delay: delay).Forget();
        await Tween.Run(piece, nameof(Fly), 0, 1, Seconds, Place, Ease.In, delay);
        piece.Destroy();
        if (purse?.IsRunning != true)
            return;
        purse.Scale = new Vector2(1.4f);
        purse.Zoom(1, 0.2f).Forget();
    }

    /// <summary>The picture beside the highest number of this kind that a bar shows.</summary>
    static RectTransform? Purse(AssetRef picture) => UIComponent.Current.Top?.SceneObject.GetAll<Image>().LastOrDefault(image =>
        image.Object.ActiveInTree && image.Sprite?.Address.Split('@')[0] == picture.Address.Split('@')[0]
        && image.Rect().Center.Y > UiRoot.CanvasSize.Y - Bar)?.Rect();
}
