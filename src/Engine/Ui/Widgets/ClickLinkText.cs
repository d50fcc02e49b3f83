namespace Engine.Ui;

/// <summary>What a press of a link does.</summary>
public readonly record struct LinkInfo(string LinkId, Action LinkAction);

/// <summary>Makes the links of the text on the same object work. One that nobody has spoken for does nothing. Keys mean the first one.</summary>
public sealed class ClickLinkText : Selectable
{
    public List<LinkInfo> LinkInfoList { get; } = [];

    RichText Text => Object.Get<RichText>()!;

    protected override void Clicked() => LinkInfoList.FirstOrDefault().LinkAction?.Invoke();

    public override void PointerClick(in PointerData pointer)
    {
        if (pointer == default)
        {
            Clicked();
            return;
        }
        if (Text.LinkAt(Text.Rect.ToLocal(pointer.Position)) is { } link)
        {
            LinkInfoList.Find(known => known.LinkId == link).LinkAction?.Invoke();
            return;
        }
        // Beside its links the text belongs to the widget that it labels.
        for (SceneObject? above = Object.Parent; above != null; above = above.Parent)
        {
            if (above.Get<Selectable>() is not { } labelled)
                continue;
            labelled.PointerClick(pointer);
            return;
        }
    }
}
