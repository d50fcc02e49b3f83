using Bench;

// Prints figures against their goals: dotnet run --project bench -c Release -- [group ...]. It informs and never fails.
// "-- balance [Easy] [20] [fights] [garden]" lets scripted players fight a map and tells how they fared;
// with "weapons", "colors" or "parts" instead it compares weapons.
// "-- sound [folder]" tells how loud each sound and each minute of a battle is, and draws the sounds into the folder;
// "-- sound folder Garden" does so with the sounds of that name only.
// "-- look folder 10 120 400 [garden]" keeps pictures of these seconds of such a battle.
// "-- weapons sheet.png [bow bell]" draws weapons at work, as they are found and as they may become.
// "-- frames battle/enemies sheet.png" draws how the creatures of a folder move, a row each.
// "-- pictures battle/enemies sheet.png" draws the pictures of a folder side by side, "-- pictures all sheet.png" those of all.
// "-- content" tells what is wrong with the content, "-- content BulletBuff" what may stand in such a field.
if (args is ["pictures", string folder, string file])
{
    ContactSheet.Save(folder, file);
    return 0;
}
if (args is ["frames", string moving, string strips])
{
    ContactSheet.SaveFrames(moving, strips);
    return 0;
}
if (args is ["weapons", string sheet, .. string[] some])
{
    WeaponPictures.Save(sheet, some);
    return 0;
}
if (args is ["balance", .. string[] rest])
{
    Balance.Print(rest);
    return 0;
}
if (args is ["sound", .. string[] drawn])
{
    SoundLevels.Print(drawn.FirstOrDefault(), drawn.ElementAtOrDefault(1) ?? "");
    return 0;
}
if (args is ["look", string pictures, .. string[] moments])
{
    string[] names = [.. moments.Where(static word => !int.TryParse(word, out _))];
    BattlePictures.Save(pictures, names.FirstOrDefault("quay"), names.ElementAtOrDefault(1), Vornhald.PlayerData.MapMode.Easy, moments.Except(names).Select(int.Parse));
    return 0;
}
if (args is ["content"])
    return Math.Min(ContentCheck.Print(), 1);
if (args is ["content", .. string[] words])
{
    Array.ForEach(words, ContentKinds.Print);
    return 0;
}
if (args is ["save-until-killed", string privateFolder])
    SaveFigures.SaveUntilKilled(privateFolder);
var groups = new OrderedDictionary<string, Func<IEnumerable<Figure>>>
{
    ["entities"] = EntityFigures.All,
    ["sprites"] = SpriteFigures.All,
    ["battle"] = BattleFigures.All,
    ["start"] = StartFigures.All,
    ["forms"] = FormFigures.All,
    ["save"] = SaveFigures.All,
};
foreach (string name in args.Length > 0 ? args : [.. groups.Keys])
{
    if (!groups.TryGetValue(name, out Func<IEnumerable<Figure>>? figures))
    {
        Console.Error.WriteLine($"No group {name}. There are: {string.Join(", ", groups.Keys)}.");
        return 2;
    }
    foreach (Figure figure in figures())
        figure.Print();
}
return 0;
