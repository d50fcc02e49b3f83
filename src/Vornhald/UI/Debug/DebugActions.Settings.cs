namespace Vornhald.UI;

// Places to go to, and how the installation is set.
static partial class DebugActions
{
    static readonly int[] textureSizes = [1024, 2048, 4096, SpriteLoader.LargestTexture];

    static IEnumerable<DebugAction> Choices<T>(string group, IEnumerable<T> values, Func<T> get, Action<T> set) =>
        values.Select(value => new DebugAction(group, $"{value}", () => set(value), () => Equals(value, get())));

    static IEnumerable<DebugAction> Pictures =>
    [
        .. Choices("Pictures", Enum.GetValues<GraphicLevel>(), static () => Account.SettingData.GraphicLevel,
            static level => Account.SettingData.GraphicLevel = level),
        .. Choices("Frames a second", SettingData.TargetFrameList, static () => Account.SettingData.TargetFrame,
            static frames => Account.SettingData.TargetFrame = frames),
    ];

    /// <summary>Opens screens without a door here, if this edition has them.</summary>
    static IEnumerable<DebugAction> Screens =>
        from screen in ((string Label, string Form)[])[("Notice board", "NoticeBoardUIForm"), ("News of the store", "ProductRecommendOverseaUIForm")]
        let form = UIForms.Find(screen.Form)
        where form != null
        select new DebugAction("Screens", screen.Label, () => UIComponent.Current.Open(form));

    static IEnumerable<DebugAction> Installation =>
    [
        new("Installation", "Mail the save", SendSave),
        new("Installation", "The battle's pictures", SaveAtlas),
        new("Installation", "Film with the key 2", static () => Game.Stage.RecordMode = !Game.Stage.RecordMode, static () => Game.Stage.RecordMode),
        new("Installation", "The copy can be fetched at once", static () => Game.AccountServices.ClearLoadInterval(Game.Copies.ClientId, "")),
        new("Installation", "Test account server", static () =>
            Game.Preferences.Set(GameHost.SkipTestServices, Game.Preferences.Get(GameHost.SkipTestServices, 0) == 0 ? 1 : 0),
            static () => Game.Preferences.Get(GameHost.SkipTestServices, 0) == 0),
        .. Choices("Game server", Game.Services.TestGameServers, static () => Game.Server.CustomUrl, static server => Game.Server.CustomUrl = server),
        .. Choices("Largest texture", textureSizes, static () => Game.Stage.MaxTextureSize, static size => Game.Stage.MaxTextureSize = size),
    ];

    /// <summary>All pictures of battles on one sheet, as the graphics card has them.</summary>
    static async Task SaveAtlas()
    {
        string file = Path.Combine(Game.App.Options.PrivateFolder, "atlas.png");
        SpriteAtlas atlas = (await Game.App.Sprites.Atlas("battle", Game.App.Assets)).Values.First().Atlas;
        using (SkiaSharp.SKData picture = atlas.Image.Encode(SkiaSharp.SKEncodedImageFormat.Png, 100))
            await File.WriteAllBytesAsync(file, picture.ToArray());
        Browser.OpenFolder(Path.GetDirectoryName(file)!);
        RightTips.ShowTips(file);
    }

    /// <summary>Sends the save to whoever looks after this installation, with the battle that was interrupted, if any.</summary>
    static async Task SendSave()
    {
        if (Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value == null)
        {
            RightTips.ShowTips("There is no save to send.");
            return;
        }
        IEnumerable<string> files = new[] { GameHost.AccountFile, BattleSnapshot.FileName }.Select(static name => Path.Combine(Game.Save.DirPath, name))
            .Where(File.Exists);
        string? fault = await Game.Mail.SendEmail("存档", files, "");
        RightTips.ShowTips(fault == null ? "The save is on its way." : $"The save wasn't sent: {fault}");
    }

    static IEnumerable<DebugAction> ClosedMaps => Content.Maps.Values.Select(static map => new DebugAction("Open a map", Name(map.Name), () =>
    {
        Account.MapData.AddMap(map.Guid);
        Account.MapData.GetMapItemData(map.Guid)!.UnlockMapMode(MapMode.All | MapMode.Endless);
    }, isPossible: () => Account.MapData.GetMapItemData(map.Guid) == null));

    static IEnumerable<DebugAction> Maps =>
        from map in Content.Maps.Values
        from mode in Enum.GetValues<MapMode>()
        where map.GetEnemyGroupConfigAsset(mode) != null
        select new DebugAction(Name(map.Name), mode.ToString(), () => Enter(map, mode));

    static async Task Enter(MapConfig map, MapMode mode)
    {
        await Transition.Show();
        if (BattleContext.Current != null)
            await Game.Stage.Leave();
        await Game.EnterBattle(map, mode);
        await Transition.Hide();
    }
}
