namespace Vornhald.UI;

/// <summary>
/// The second copy of the progress: is there one, and if it was made elsewhere, which of the two counts? Nothing is lost by
/// the choice: whatever goes is set aside.
/// </summary>
public sealed class CloudSaveUIForm : BaseUIForm, ICloudLoad, ICloudSave
{
    [At("CurrentDetail")] CurrentDetailUIGroup m_CurrentDetail;
    [At("Conflict")] ConflictUIGroup m_Conflict;
    [At("Login")] LoginUIGroup m_Login;
    [At("Place")] RectTransform m_PlaceRectTransform;
    [At("Missing")] SceneObject m_Missing;
    [At("Missing/Back")] Button m_MissingBackButton;
    InputField m_FolderInputField;
    Button m_MaskButton;
    double foundAt = double.NegativeInfinity;

    protected override FormMotion Motion => FormMotion.Default with { Animated = false, Release = true };

    static GameHost Game => GameHost.Current;

    public override void OnInit()
    {
        base.OnInit();
        m_MaskButton.Do(Leave);
        m_MissingBackButton.Do(Leave);
        m_PlaceRectTransform.Object.Active = Game.Services.AreLocal;
        m_FolderInputField.Text = Game.Copies.CopyFolder;
        m_FolderInputField.EndEdit += ChangeFolder;
    }

    public override void OnOpen()
    {
        base.OnOpen();
        if (ChannelSetting.Current.PhoneLogin && Game.Copies.ClientId == Game.DeviceId)
            m_Login.Open();
        else
            LookForCopy().Forget();
    }

    /// <summary>The press that ends his writing chooses a folder. It was no answer to what is shown of it since.</summary>
    internal Task Leave() => App.Current.Clock.UnscaledNow < foundAt + UiPointer.Glance ? Task.CompletedTask : Close();

    internal Task LookForCopy()
    {
        m_CurrentDetail.Close();
        m_Conflict.Close();
        m_Missing.Active = !Game.Services.AreLocal; // it may take some seconds
        return Game.AccountServices.CloudSaveDownloadWithSign(Game.Copies.ClientId, GameHost.GameId, this, Game.DeviceId);
    }

    /// <summary>Keeps copies in another folder from now on. There may be some of another computer in it.</summary>
    void ChangeFolder(string folder)
    {
        folder = folder.Trim().Trim('"'); // as file managers copy it
        if (folder == Game.Copies.CopyFolder)
            return;
        foundAt = App.Current.Clock.UnscaledNow;
        if (!Path.IsPathFullyQualified(folder) || !Directory.Exists(folder))
        {
            RightTips.ShowTips(Ls("CloudSave.NoFolder"));
            m_FolderInputField.Text = Game.Copies.CopyFolder;
            return;
        }
        m_FolderInputField.Text = Game.Copies.CopyFolder = folder;
        LookForCopy().Forget();
    }

    /// <summary>An answer may come after the player has left, and then has nothing to say on other screens.</summary>
    bool IsOpen => SceneObject.IsAlive() && UIComponent.Current.Has<CloudSaveUIForm>();

    void ICloudLoad.OnDownloadStart() { }

    void ICloudLoad.OnDownloadSuccess(byte[] downLoadedData)
    {
        if (!IsOpen)
            return;
        if (downLoadedData.Length == 0)
        {
            OnDownloadFailed(CloudCode.NoSave);
            return;
        }
        try
        {
            Game.Save.Write(ProgressCopies.FetchedFile, downLoadedData);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Miss("Warning", Ls("CloudSave.NotTaken", Faults.InWords(error))).Forget();
            return;
        }
        if (Read(ProgressCopies.FetchedFile) is not { } copy)
        {
            Miss("Warning", Ls("CloudSave.Unreadable")).Forget();
            return;
        }
        m_Missing.Active = false;
        Account? here = Read(GameHost.AccountFile);
        if (here != null && !Game.Copies.IsOwn(copy, here))
            m_Conflict.Open((here, copy));
        else if (here != null && Game.Copies.IsBehind)
            Game.Copies.UploadSave(this).Forget(); // he has mended what was in its way
        else
            m_CurrentDetail.Open((copy, here == null));
    }

    /// <summary>Tells why there is no copy to see. Then he may choose another folder, or go.</summary>
    Task Miss(string title, string why)
    {
        if (IsOpen)
            m_Missing.Active = true;
        return Dialogs.Tell(Ls(title), why);
    }

    static Account? Read(string file) => Game.Save.BinaryLoad<Account>(file).Value;

    public async void OnDownloadFailed(long code)
    {
        if (!IsOpen)
            return;
        if (code != CloudCode.NoSave)
            await Miss("Tip", Ls("CloudSave.NoAnswer"));
        else if (!Game.Save.Exists(GameHost.AccountFile))
            await Miss("Tip", Ls("CloudSave.NoneYet"));
        else if (await Dialogs.Ask(Ls("Tip"), Ls("NeedUploadLocalSave"), Ls("CloudSave.Copy")))
            await Game.Copies.UploadSave(this);
        else if (Game.Services.AreLocal && IsOpen)
            m_Missing.Active = true; // that of his other computer may lie elsewhere
        else
            await Close();
    }

    void ICloudSave.OnUploadStart() { }
    void ICloudSave.OnUploadFailed(long code) => Miss("Tip", Ls("CloudSave.NoAnswer")).Forget();

    void ICloudSave.OnUploadSuccess()
    {
        if (!SceneObject.IsAlive() || Read(GameHost.AccountFile) is not { } copied)
            return;
        m_Missing.Active = false;
        m_CurrentDetail.Open((copied, false));
    }

    /// <summary>Services may let a player fetch a copy only now and then. He is told how long he has to wait.</summary>
    async Task<bool> CheckCloudColdDown()
    {
        CloudLoadIntervalResponse wait = await Game.AccountServices.GetLoadInterval(Game.Copies.ClientId, "");
        if (!IsOpen || wait is { ErrorCode: 0, Duration: < 1 })
            return IsOpen;
        await Dialogs.Tell(Ls("Tip"), wait.ErrorCode != 0 ? Ls("CloudSave.NoAnswer")
            : Ls("CloudSave.NextDownloadTimeTip", TimeSpan.FromSeconds(Math.Min(wait.Duration, int.MaxValue)).ToString("g",
            UIComponent.Current.Texts.Culture)));
        return false;
    }

    /// <summary>The copy counts. On a computer without any progress there is nothing to warn of.</summary>
    internal async Task KeepCopy()
    {
        if (!await CheckCloudColdDown() || Game.Save.Exists(GameHost.AccountFile) && !await Dialogs.Warn("OverwriteLocalArchive"))
            return;
        await Close();
        await Game.Copies.UseCopy();
    }

    /// <summary>What is here counts.</summary>
    internal async Task KeepLocal()
    {
        if (!await Dialogs.Warn("OverwriteCloudArchive"))
            return;
        Game.Save.SetAside(ProgressCopies.FetchedFile);
        await Close();
        await Game.Copies.UploadSave();
    }
}

/// <summary>Two progresses, of which one has to be chosen.</summary>
public sealed class ConflictUIGroup : Cell<(Account, Account)>
{
    SaveDetail m_LocalSaveDetail;
    SaveDetail m_CloudSaveDetail;

    CloudSaveUIForm Form => (CloudSaveUIForm)Parent;

    protected override void OnOpen()
    {
        base.OnOpen();
        (Account here, Account copy) = Given;
        m_LocalSaveDetail.Show(here, isCopy: false, Ls("CloudSave.CopyGoes"), Form.KeepLocal);
        m_CloudSaveDetail.Show(copy, isCopy: true, Ls("CloudSave.LocalGoes"), Form.KeepCopy);
    }
}

/// <summary>The copy as it is. Only a computer without any progress can take it over here.</summary>
public sealed class CurrentDetailUIGroup : Cell<(Account, bool)>
{
    SaveDetail m_SaveDetail;
    Button m_BackButton;

    CloudSaveUIForm Form => (CloudSaveUIForm)Parent;

    public override void OnInit()
    {
        base.OnInit();
        m_BackButton.Do(Form.Leave);
    }

    protected override void OnOpen()
    {
        base.OnOpen();
        (Account copy, bool canUse) = Given;
        m_SaveDetail.Show(copy, isCopy: true, Ls(canUse ? "CloudSave.NothingHere" : "CloudSave.Renewed"), canUse ? Form.KeepCopy : null);
    }
}

/// <summary>A saved game at a glance: where it lies, when it was left, and who and what is in it.</summary>
public sealed class SaveDetail : UIGroupBase
{
    [At("View/Here")] SceneObject m_Here;
    [At("View/There")] SceneObject m_There;
    [At("Plate/Place")] RichText m_PlaceRichText;
    RichText m_UploadDateRichText;
    RichText m_CoinRichText;
    RichText m_HeroNumRichText;
    RichText m_WeaponNumRichText;
    ScrollRect m_HeroViewScrollRect;
    ScrollRect m_WeaponViewScrollRect;
    Button m_UseButton;
    RichText m_CostRichText;
    Func<Task>? use;

    public override void OnInit()
    {
        base.OnInit();
        m_UseButton.Do(() => use?.Invoke() ?? Task.CompletedTask);
    }

    /// <param name="cost">What follows from using it.</param>
    public void Show(Account save, bool isCopy, string cost, Func<Task>? use)
    {
        this.use = use;
        (m_Here.Active, m_There.Active) = (!isCopy, isCopy);
        m_PlaceRichText.Text = Ls(isCopy ? "CloudSave.There" : "CloudSave.Here");
        m_UploadDateRichText.Text = save.LastSaveTime.AsMoment();
        m_CoinRichText.Text = new Price(save.Coin.Value).Text;
        var heroes = save.HeroData.HeroItemList.Select(static hero => Content.Heroes.Find(hero.Guid) is { } config
            ? (config.FindSkin(hero.SkinGuid) ?? config.HeroSkinConfigs.FirstOrDefault())?.Portrait ?? default : default).ToList();
        var weapons = save.WeaponData.WeaponList.Select(static weapon => Content.Weapons.Find(weapon.Guid)?.IconReference ?? default).ToList();
        (m_HeroNumRichText.Text, m_WeaponNumRichText.Text) = ($"{heroes.Count}", $"{weapons.Count}");
        SaveIcon.Fill(this, m_HeroViewScrollRect.Content!, heroes).Forget();
        SaveIcon.Fill(this, m_WeaponViewScrollRect.Content!, weapons).Forget();
        m_UseButton.Object.Active = use != null;
        m_CostRichText.Text = cost;
    }
}

/// <summary>A hero or weapon of a saved game.</summary>
public sealed class SaveIcon : Cell<AssetRef>
{
    [At("")] Image m_Image;

    public override void OnInit()
    {
        base.OnInit();
        Bind.Sprite(this, m_Image, Given);
    }
}
