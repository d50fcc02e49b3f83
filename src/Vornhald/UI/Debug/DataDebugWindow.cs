namespace Vornhald.UI;

/// <summary>
/// Gives testers what they need: any currency, any thing, any map in any mode. Only test builds have it, in the menu of the
/// hall and in battles. What it changes is saved with the next save.
/// </summary>
public sealed class DataDebugWindow : PageUIForm
{
    ScrollRect m_ScrollViewScrollRect;

    protected override bool EnableVolume => true;

    public override void OnInit()
    {
        base.OnInit();
        Fill();
    }

    /// <summary>Anew after whatever changes what can be done.</summary>
    public void Fill() =>
        DebugGroup.Fill(this, m_ScrollViewScrollRect.Content!, DebugActions.All.GroupBy(static action => action.Group)).Forget();

    public override void OnOpen()
    {
        base.OnOpen();
        if (BattleContext.Current != null)
            TimeSystem.Pause();
    }

    protected override void OnClosed()
    {
        if (BattleContext.Current != null)
            TimeSystem.TryResume();
    }
}

/// <summary>Actions about one subject.</summary>
public sealed class DebugGroup : Cell<IGrouping<string, DebugAction>>
{
    RichText m_TitleRichText;
    RectTransform m_ActionsRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        IGrouping<string, DebugAction> group = Given;
        m_TitleRichText.Text = group.Key;
        DebugItem.Fill(this, m_ActionsRectTransform, group).Forget();
    }
}

/// <summary>One action, with a mark when it is the present choice of several.</summary>
public sealed class DebugItem : Cell<DebugAction>
{
    [At("")] Button m_Button;
    RichText m_LabelRichText;
    SceneObject m_Mark;
    DebugAction action = null!;

    public override void OnInit()
    {
        base.OnInit();
        action = Given;
        SceneObject.Name = action.Label;
        m_LabelRichText.Text = action.Label;
        m_Button.Do(action.Run);
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        m_Mark.Active = action.IsChosen?.Invoke() == true;
        SceneObject.Active = action.IsPossible?.Invoke() != false;
    }
}
