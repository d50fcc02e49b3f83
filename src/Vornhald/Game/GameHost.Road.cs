namespace Vornhald.Game;

// The way from the title to the hall, into battles and back.
public sealed partial class GameHost
{
    const string HallMusic = "event:/BGM/Bar";
    /// <summary>The bus of the hall's songs, and of records with the song of a place: there the pause of a battle muffles it.</summary>
    const string HallBus = "BGM/BarBGM";
    /// <summary>The stage in which all tracks of a song play.</summary>
    const float WholeBand = 3;
    /// <summary>Seconds in which a song fades away before the next one comes up.</summary>
    const float MusicPauses = 1;

    HallScene? hall;
    /// <summary>None during battles.</summary>
    public HallScene? Hall => hall;
    SoundInstance? music;
    string playing = "";
    /// <summary>Nights since the record was put on. After each the band goes on with its next song.</summary>
    int nights;

    /// <summary>How the services call this edition.</summary>
    public string Channel { get; private set; } = "";

    /// <summary>Loads the content of the game, and gives what is wrong with it. The share grows ever more slowly until all is there.</summary>
    public async Task<IReadOnlyList<string>> LoadResource(Action<float>? percentUpdate)
    {
        Task<IReadOnlyList<string>> loading = Task.Run(LoadContent);
        for (float share = 0; !loading.IsCompleted; share += 0.008f * (1 - share))
        {
            percentUpdate?.Invoke(Math.Min(share, 0.99f));
            await Wait.Frame();
        }
        percentUpdate?.Invoke(1);
        return await loading;
    }

    /// <summary>
    /// Test builds also look for whatever would only be noticed while playing. Files are named from the content folder on:
    /// it is a copy, and whoever mends the copy would lose his work.
    /// </summary>
    IReadOnlyList<string> LoadContent()
    {
        string folder = App.Options.ContentFolder;
        IReadOnlyList<string> mistakes = GameContent.Load(folder);
        if (mistakes.Count == 0 && ChannelSetting.Current.BuildForTest)
            mistakes = ContentValidator.Check(folder, Texts);
        return [.. mistakes.Select(mistake => mistake.Replace(folder, Path.GetFileName(folder)))];
    }

    public Task EnterBattle(MapConfig map, MapMode mode) => Stage.Enter(map, mode);

    /// <summary>Leads from the result back to the hall.</summary>
    public async Task LeaveBattle()
    {
        Forms.CloseAll();
        Forms.ReleaseAll();
        await Stage.Leave();
        await LoadHall();
    }

    /// <summary>Plays the song of title and hall. One that plays already goes on.</summary>
    public void PlayMusic(string path)
    {
        if (playing == path)
            return;
        playing = path;
        Audio.Mixer.Stage = WholeBand;
        music = Audio.StartMusic(path, music, HallBus, nights, MusicPauses);
    }

    /// <summary>Plays the song of a battle. That of the hall takes the hero along until he is there.</summary>
    public SoundInstance PlayNight(string path)
    {
        SoundInstance night = Audio.StartMusic(path, music);
        (music, playing) = (null, "");
        nights++;
        return night;
    }

    public void PutOn(CdBaseConfig record)
    {
        Account.Instance.CdData.SetPlayCd(record.Guid);
        nights = 0;
        PlayMusic(Record);
    }

    /// <summary>The record on the player in the hall.</summary>
    public static string Record => Database.Get<CDDatabase>().Find(Account.Instance.CdData.NowPlayCd)?.BgmEventReference is { Length: > 0 } song
        ? song : HallMusic;

    /// <summary>Null until the hall opens for the first time.</summary>
    public Purchases? Purchases { get; private set; }

    public async Task LoadHall()
    {
        Purchases ??= await Purchases.Start(Store);
        Account account = Account.Instance;
        account.SeeGuestOff();
        account.StoryData.CheckStoryProgress(EffectScene.Hall, invokeEffect: false);
        PlayMusic(Record);
        hall = UIGroups.Add<HallScene>(await Forms.Layouts.Create(nameof(HallScene), UiRoot.Current.Object));
        await Forms.OpenAsync<HallUIForm>();
        account.StoryData.InvokeStoryStageEffect(EffectScene.Hall);
    }

    /// <summary>
    /// Undoes what went wrong half-way, and tells whoever sees it. Screens hold parts of the account that is given up, so they
    /// begin anew.
    /// </summary>
    public async Task GoBackTo(Account before, string notice)
    {
        Account.LoadSave(before);
        Login.OnLoginIn(); // its letters come to it from now on
        if (hall == null)
            return;
        await Wait.Frame(); // the screen that has caused it may still be at work
        Forms.CloseAll();
        Forms.ReleaseAll();
        UnloadHall();
        await LoadHall();
        await Wait.Frame(); // what was drawn last is seen behind the notice
        await Dialogs.Tell(Ls("Tip"), notice);
    }

    /// <summary>Shows the hero again after another one or another look was chosen.</summary>
    public void ShowHero()
    {
        hall?.ShowHero();
        Forms.Get<HallUIForm>()?.ShowHero();
    }

    public void UnloadHall()
    {
        if (hall != null)
            UIGroups.ReleaseInstance(hall.SceneObject);
        hall = null;
    }
}
