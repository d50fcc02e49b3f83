using System.Diagnostics;
using System.Globalization;
using Bench;
using Bench.Promises;

// Each command with what may follow it, and the kinds of some, which their command does. Without one, all figures are printed.
var commands = new OrderedDictionary<string, (string Words, string Does, Func<string[], int>? Do)>
{
    ["content"] = ("[BulletBuff]", "what is wrong with the content, or what may stand in such a field", words =>
    {
        Array.ForEach(words, ContentKinds.Print);
        return words.Length > 0 ? 0 : Math.Min(ContentCheck.Print(), 1);
    }
    ),
    ["new"] = (NewContent.Usage, "begins such a thing as a copy of one that is there", words => WithContent(() => NewContent.Write(words))),
    ["balance"] = ("[20] [fights|flees|\"stands still\"|\"lets go at minute 9\"] [undying] " + Night.Usage,
        "how so many such nights go for scripted players; one who is undying gets up however often he falls",
        words => WithContent(() => Balance.Print(words))),
    ["balance weapons"] = ("[minutes] [battles] [bow bell]", "how many fall to each weapon in each minute of such a night, beside three others", null),
    ["balance colors"] = ("[battles] [bow bell]", "each weapon in all its colours", null),
    ["balance late"] = ("[battles]", "what each weapon does in whole nights, most of which it does late and evolved", null),
    ["balance parts"] = ("[battles] [bow bell.encore]", "what two of a part make of its weapon", null),
    ["balance pets"] = ("[minutes] [battles]", "what each pet does for a player, small and grown up", null),
    ["balance openings"] = ("[battles] [garden] [Normal]", "how many creatures are in view in the first minutes of such a place, or of all", null),
    ["rounds"] = (Night.Usage, "who comes in each round of such a night, and how much there is to fell",
        words => WithContent(() => RoundTable.Print(new Night(words)))),
    ["promises"] = (PromiseBook.Usage, "what texts promise, and what comes of it: the same night with a thing and without it; 1 or 2 minutes a family",
        words => Judge(() => PromiseBook.Print(words))),
    ["pairs"] = (PartPairs.Usage, "plays every two parts of a weapon in each of its colours, and names those that don't go together; 2 minutes",
        words => Judge(() => PartPairs.Print(words))),
    ["places"] = ("[quay] [Easy]", "plays every place at every tide to its end, and names whoever couldn't be hurt or never came",
        words => Judge(() => words is ["creatures", .. string[] places] ? CreaturePlaces.Print(places) : PlaceNights.Print(words))),
    ["places creatures"] = ("[quay]", "tries here and there what each creature can do, and names what never reached the hero", null),
    ["crowds"] = ("[quay]", "whether the boss of each place and tide comes through his crowd, and how many tremble on the spot; 4 minutes",
        words => Judge(() => CrowdWalks.Print(words))),
    ["hasty"] = ("[Store Hero]",
        "presses each button of such screens, or of all, twice in quick succession, and names where the second press does harm; 3 minutes",
        words => Judge(() => HastyHands.Print(words))),
    ["presses"] = ("[22 23]",
        "presses whatever there is through days, nights and new starts, as such seeds want it, and names what broke or led nowhere; 4 minutes",
        words => Judge(() => RandomPresses.Print(words))),
    ["effects"] = ("[Fate.Soup Hiding]",
        "lets all that can come upon a hero end beside each other thing, in every way, and names what he keeps or loses; 4 minutes",
        words => Judge(() => HeroEffects.Print(words))),
    ["nights"] = ("[endless] [hero=diver]",
        "leaves such nights at every moment by every way, and names what was lost or came twice; 4 minutes",
        words => Judge(() => LeftNightsSweep.Print(words))),
    ["nights alone"] = ("[22 23]",
        "closes nights of anybody, anywhere, as such seeds want it, and names what is other than had he stayed, be it by chance; 1 minute", null),
    ["neighbours"] = ("[4]", "lets scripted players play so many ranked nights of each kind, for the scores of the built-in boards",
        words => WithContent(() => NeighbourNights.Write(Nights(words, otherwise: 4)))),
    ["road"] = (Road.Usage, "what newcomers win, earn, buy and meet, night by night, from the first start on; of one alone also when",
        words => WithContent(() => Road.Print(words))),
    ["year"] = ("[5]", "a year of festivals, seasons and weeks for somebody who is there on so many days a week: what was on, and what he got",
        words => Judge(() => Year.Print(words))),
    ["evenings"] = (Evenings.Usage, "what a player earns and buys in so many evenings, and how much of all there is he has then",
        words => WithContent(() => Evenings.Print(words))),
    ["look"] = ("folder 10 60 [window=1280x720] " + Night.Usage, "pictures of these seconds of such a night",
        words => words is [string folder, .. string[] rest] ? WithContent(() => BattlePictures.Save(folder, new Night(["seed=6", .. rest])))
            : throw new WrongWordException("Where to?")),
    ["pages"] = (PagePictures.Usage, "every page of the tavern, new and after a month, in windows of four shapes; a sheet for each, and each alone",
        words =>
        {
            PagePictures.Save(words);
            return 0;
        }
    ),
    ["weapons"] = ("sheet.png [bow bell]", "weapons at work, as they are found and as they may become",
        words => words is [string sheet, .. string[] some] ? WithContent(() => WeaponPictures.Save(sheet, some)) : throw new WrongWordException("Where to?")),
    ["pictures"] = ("battle/enemies|all sheet.png", "the pictures of a folder side by side", words => Draw(words, ContactSheet.Save)),
    ["evening"] = ("folder", "the pictures of a first evening, as a published game brings them along", words =>
    {
        FirstEvening.Draw(words is [string folder] ? folder : throw new WrongWordException("Where to?"));
        return 0;
    }
    ),
    ["frames"] = ("battle/enemies sheet.png", "how the creatures of a folder move, a row each", words => Draw(words, ContactSheet.SaveFrames)),
    ["sound"] = ("[folder] [Garden]", "how loud all sounds are; drawn into a folder, or only those of a name", words =>
    {
        SoundLevels.Print(words.FirstOrDefault(), words.ElementAtOrDefault(1) ?? "");
        return 0;
    }
    ),
};
var figures = new OrderedDictionary<string, Func<IEnumerable<Figure>>>
{
    ["entities"] = EntityFigures.All,
    ["sprites"] = SpriteFigures.All,
    ["battle"] = BattleFigures.All,
    ["start"] = StartFigures.All,
    ["forms"] = FormFigures.All,
    ["save"] = SaveFigures.All,
};

CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
try
{
    if (args is ["save-until-killed", string privateFolder])
        SaveFigures.SaveUntilKilled(privateFolder);
    if (args is ["first-night"])
    {
        StartFigures.TellFirstNight();
        return 0;
    }
    if (args is ["help" or "--help"])
    {
        Explain("");
        return 0;
    }
    if (args is [string command, .. string[] words] && commands.GetValueOrDefault(command).Do is { } work)
        return work(words);
    foreach (string name in args.Where(name => !figures.ContainsKey(name)))
        throw new WrongWordException($"There is no \"{name}\".{Engine.Data.Spelling.Hint(name,
            commands.Keys.Concat(figures.Keys).Where(static name => !name.Contains(' ')))}");
    foreach (Figure figure in (args.Length > 0 ? args : [.. figures.Keys]).SelectMany(name => figures[name]()))
        figure.Print();
    return 0;
}
catch (WrongWordException error)
{
    Console.Error.WriteLine($"{error.Message}\n");
    Explain(args.FirstOrDefault(""));
    return 2;
}

void Explain(string asked)
{
    Console.Error.WriteLine("dotnet run --project bench -c Release -- and then");
    bool isKnown = commands.ContainsKey(asked);
    foreach ((string name, (string words, string does, _)) in commands.Where(command => !isKnown || command.Key.Split(' ')[0] == asked))
        Console.Error.WriteLine($"  {name} {words}\n      {does}");
    if (!isKnown)
        Console.Error.WriteLine($"  {string.Join(' ', figures.Keys)}\n      figures against their goals; they inform and never fail\n"
            + "Minutes are those of eight idle cores.");
}

static int WithContent(Action work)
{
    foreach (string mistake in GameContent.Load("content"))
        Console.Error.WriteLine(mistake);
    work();
    return 0;
}

/// <summary>Ends a command that counts mistakes: with 1 when there are any.</summary>
static int Judge(Func<int> count)
{
    var clock = Stopwatch.StartNew();
    int mistakes = 0;
    WithContent(() => mistakes = count());
    Console.Error.WriteLine($"It took {clock.Elapsed.TotalMinutes:0.0} minutes.");
    return Math.Min(mistakes, 1);
}

static int Nights(string[] words, int otherwise) => words is [] ? otherwise
    : words is [string word] && int.TryParse(word, out int nights) && nights > 0 ? nights
    : throw new WrongWordException($"\"{string.Join(' ', words)}\" is no number of nights.");

static int Draw(string[] words, Action<string, string> draw)
{
    if (words is not [string folder, string file])
        throw new WrongWordException("Which folder, and where to?");
    draw(folder, file);
    return 0;
}
