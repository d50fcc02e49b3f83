namespace Vornhald.UI;

/// <summary>Whoever takes part signs the board once.</summary>
public sealed class EnterChaoticSpaceUIForm : BaseUIForm
{
    InputField m_NameInputFieldInputField;
    Button m_RefreshButton;
    Button m_CancelButton;
    Button m_EnterButton;
    RichText m_ErrorTipRichText;
    RichText m_FirstRichText;
    RichText m_SecondRichText;
    RichText m_PreviewRichText;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_NameInputFieldInputField.ValueChanged += _ => ShowPreview();
        m_RefreshButton.Click += Suggest;
        m_CancelButton.Do(Close);
        m_EnterButton.Do(Sign);
        Suggest();
        ShowBest().Forget();
    }

    /// <summary>A name stands there already, and goes as soon as another one is written.</summary>
    public override void OnOpen()
    {
        base.OnOpen();
        m_NameInputFieldInputField.Enter();
    }

    async Task ShowBest()
    {
        LeaderBoardData boards = Account.Instance.LeaderBoardData;
        if (boards.CurrentLeaderBoardTypeDataList.FirstOrDefault() is { } board && await boards.QueryRanking(board.Name) is [var first, var second, ..]
            && SceneObject.IsAlive())
            (m_FirstRichText.Text, m_SecondRichText.Text) = ($"1   {TextMarks.Plain(first.Name)}", $"2   {TextMarks.Plain(second.Name)}");
    }

    /// <summary>The heroes lend theirs.</summary>
    void Suggest()
    {
        m_NameInputFieldInputField.Text = Text(Content.Heroes.Values.PickOne().Name) is { Length: <= 5 } name ? $"{name}{Luck.Dice.Next(10, 100)}"
            : "Guest42";
        ShowPreview();
    }

    void ShowPreview()
    {
        m_PreviewRichText.Text = $"?   {TextMarks.Plain(m_NameInputFieldInputField.Text)}";
        m_ErrorTipRichText.Object.Active = false;
    }

    async Task Sign()
    {
        if (await Signature.Write(m_NameInputFieldInputField, m_ErrorTipRichText) && SceneObject.IsAlive())
        {
            await Close();
            await ChaoticSpaceUIForm.Visit();
        }
    }
}

/// <summary>Names on the boards: looked at here, and taken or refused by the game server.</summary>
static class Signature
{
    public static async Task<bool> Write(InputField written, RichText fault)
    {
        string name = written.Text.Trim();
        int? code = name == "" ? 1 : !PlayerNames.CheckNameLengthValid(name) ? 2 : PlayerNames.IsSpecialChar(name) ? 3
            : await GameHost.Current.Server.Ask("modifyName", ("userId", Account.Instance.UserId), ("playerName", name));
        if (code == 0)
        {
            Account.Instance.LeaderBoardData.PlayerName = name;
            GameHost.Current.SaveAccount();
            return true;
        }
        if (fault.IsAlive())
        {
            fault.Object.Active = true;
            fault.Text = code is { } reason ? Ls($"Register.ErrorCode{reason}") : Ls("Watch.NoAnswer");
            written.Enter(); // for another one
        }
        return false;
    }
}
