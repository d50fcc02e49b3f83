namespace Vornhald.UI;

/// <summary>The boxes of the first edition on the screen of the crates.</summary>
[FirstEdition, UIAssetName(nameof(SupplyBoxUIForm))]
public sealed class BlindBoxUIForm : SupplyBoxUIForm
{
    readonly (BlindBoxConfig Box, FormerSupplyBoxConfig Crate)[] all =
        [.. Database.Get<BlindBoxDataBase>().Values.OfType<BlindBoxConfig>().OrderBy(static box => box.Page)
            .Select(static box => (box, FormerSupplyBoxConfig.Of(box)))];
    Shown shownMinutes;

    bool IsForVideo => Selected is FormerSupplyBoxConfig { IsForVideo: true };

    /// <summary>Some are there only while their festival is.</summary>
    protected override List<SupplyBoxBaseConfig> OnOffer => [.. all.Where(static one => !one.Box.ActivityTimeLimit
        || Account.Instance.ActivityData.OpenActivityItemList.Any(festival => festival.Guid == one.Box.ActivityGuid)).Select(static one => one.Crate)];

    protected override string Cost(int count) => !IsForVideo ? base.Cost(count) : SupplyBoxes.Left(Selected) > 0 ? Videos.Label(AdPlaceId.BlindBoxFreeGet, "")
        : $"<sprite name=clock> {FormerSupplyBoxConfig.UntilVideo:h\\:mm}";

    protected override async void Ask(int count)
    {
        if (!IsForVideo)
            base.Ask(count);
        else if (SupplyBoxes.CanOpen(Selected, count) && await Videos.Pay(AdPlaceId.BlindBoxFreeGet))
            Open(Selected, count);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (IsForVideo && shownMinutes.Changes((int)FormerSupplyBoxConfig.UntilVideo.TotalMinutes))
            Select(Selected);
    }
}
