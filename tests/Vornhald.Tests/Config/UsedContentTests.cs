using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;

namespace Tests.Config;

public sealed class UsedContentTests
{
    readonly UsedContent content = new(UsedContent.FindRoot());

    static void None(IEnumerable<string> mistakes)
    {
        string all = string.Join('\n', mistakes);
        Assert.True(all == "", all);
    }

    [Fact]
    public void Sounds_that_are_asked_for_exist_are_heard_and_no_others_lie_about() => None(content.SoundMistakes());
    [Fact]
    public void Every_picture_is_used_and_none_is_missing() => None(content.PictureMistakes());
    [Fact]
    public void Layouts_say_nothing_that_nobody_understands_and_have_no_dead_buttons() => None(content.LayoutMistakes());
    /// <summary>A layout with one mistake a line.</summary>
    [Fact]
    public void What_is_misspelt_in_a_layout_is_told_with_its_line()
    {
        string root = Directory.CreateTempSubdirectory("vornhald-").FullName, forms = Path.Combine(root, "content", "forms");
        Directory.CreateDirectory(forms);
        foreach (string linked in new[] { "src", Path.Combine("content", "art") })
            Directory.CreateSymbolicLink(Path.Combine(root, linked), Path.Combine(UsedContent.FindRoot(), linked));
        File.Copy(Path.Combine(UsedContent.FindRoot(), "content", "forms", "styles.ui"), Path.Combine(forms, "styles.ui"));
        File.WriteAllText(Path.Combine(forms, "HelpUIForm.ui"), """
            form HelpUIForm
              img Ground fill sprite=/ground/quey cover
              row Buttons bottom 0,56 x130 strech
                btn Sgin c @quiet
                btn More c @quiet opens=HalpUIForm
                btn Return c @primery
                btn Return c 200x40 @quiet Label.size=20 text=Back
            """);
        File.WriteAllText(Path.Combine(forms, "HelpTopic.ui"), "img HelpTopic top x140\n  txt Name left 30,0 x500");
        File.WriteAllText(Path.Combine(forms, "HelpEntry.ui"), "img HelpEntry top x140 @card");
        string told = string.Join('\n', new UsedContent(root).LayoutMistakes());
        foreach (string mistake in (string[])["HelpTopic.ui:2: On the left edge", "HelpEntry.ui:1: @card is a style for btn",
            "(2): there is no picture \"ground/quey\"", "(3): nobody understands \"strech\". Is it stretch?",
            "(4): nobody minds the button Sgin.",
            "(5): there is no screen HalpUIForm. Is it HelpUIForm", ":6: There is no style @primery.",
            "(7): Return is 40 high", "(7): Label.size=20 is too small", "(7): text=Back says the same in every language",
            "HallUIForm.ui is missing for the class HallUIForm."])
            Assert.Contains(mistake, told);
        Assert.DoesNotContain("the button Return", told);
        Directory.Delete(root, recursive: true);
    }

    /// <summary>One mistake each, with its place, as if the texts stood in a table.</summary>
    [Fact]
    public void Texts_and_pictures_that_stand_where_they_are_used_keep_to_the_same_rules()
    {
        string root = Directory.CreateTempSubdirectory("vornhald-").FullName;
        Write("src/Jar.cs", """
            Text = Ls("Full|满了");
            Text = Ls(isHalf ? "Half 2|半3|半2" : "Jar.Tisp");
            Text = Ls("Jar.Tisp");
            [Switch("Rain|下雨|下雨|雨")] [Switch("Wind|风|風")]
            Bind.Sprite(this, m_JarImage, "items/jra@2");
            """);
        Write("content/art/items/jar.svg", "");
        Write("content/forms/Jar.ui", """
            form Jar
              txt Title c text="5 % more|多5%|多5%"
              txt Word c Label.text="All| |全"
              txt Other c text=$Jar.Tips
            """);
        Write("content/config/weapons/bow.json", """
            { "Name": "Bow.Name", "OverseasPartConfigs": [
              { "Name": "Part.Bow.String.Name", "Desc": "Part.Bow.String.Desc" },
              { "Name": "String|琴弦|琴弦",
                "Desc": "It makes 12% more of whatever this most wonderful of all bows makes when somebody bends it.|敌人多12%。|怪物多12%。" } ] }
            """);
        Write("content/text/Config/all.json",
            """{ "Bow.Name": ["Bow", "弓", "弓"], "Part.Bow.String.Name": ["String", "弦", "弦"], "Part.Bow.String.Desc": ["More", "多", "多"] }""");
        Write("content/text/Script/all.json", """{ "Jar.Tips": ["Tips", "小费", "小費"] }""");
        File.Copy(Path.Combine(UsedContent.FindRoot(), "content", "text", "README.md"), Path.Combine(root, "content", "text", "README.md"));
        var used = new UsedContent(root);
        string[] told = [.. used.TextMistakes(), .. used.LanguageMistakes(), .. used.NumberMistakes(), .. used.StyleMistakes(), .. used.WordMistakes(),
            .. used.PictureMistakes()];
        foreach (string mistake in (string[])["Jar.cs(1): \"Full|满了\" needs 3 texts", "Jar.cs(2): the text has another number",
            "Jar.cs(3): there is no text \"Jar.Tisp\" in content/text/Script. Is it Jar.Tips?",
            "Jar.cs(4): \"Rain|下雨|下雨|雨\" needs 3", "Jar.cs(5): there is no picture \"items/jra@2\"",
            "Jar.ui(2): the text has a space before %", "Jar.ui(3): \"All| |全\" needs 3",
            "Jar.ui(4): there is no text \"Jar.Tips\" in content/text/Forms",
            "\"String\" is the name of Config/Part.Bow.String.Name and ", "bow.json(4): the text is longer than 78 letters", "bow.json(4): the text \"It makes",
            "bow.json(4): the text says \"敌人\""])
            Assert.True(told.Count(one => one.Contains(mistake)) == 1, $"{mistake} isn't told once in\n{string.Join('\n', told)}");
        Assert.DoesNotContain(told, static one => one.Contains("Wind|"));
        Directory.Delete(root, recursive: true);

        void Write(string file, string text)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(root, file))!);
            File.WriteAllText(Path.Combine(root, file), text);
        }
    }

    [Fact]
    public void Texts_that_code_and_layouts_ask_for_exist() => None(content.TextMistakes());
    [Fact]
    public void Numbers_in_a_description_are_those_of_the_thing() => None(content.NumberMistakes());
    [Fact]
    public void All_languages_have_the_same_gaps_tags_and_numbers() => None(content.LanguageMistakes());
    [Fact]
    public void Texts_keep_to_their_guide() => None(content.StyleMistakes());
    [Fact]
    public void Texts_use_the_words_of_the_house() => None(content.WordMistakes());
    [Fact]
    public void Every_task_counts_something() => None(content.TaskMistakes());

    /// <summary>Whoever reads it keeps them for that. What everything takes needs no list.</summary>
    [Fact]
    public void Materials_are_good_for_what_they_say()
    {
        MaterialBaseDatabase materials = Content.Load<MaterialBaseDatabase>();
        OrnamentDatabase ornaments = Database.Get<OrnamentDatabase>();
        PropsDatabase supplies = Database.Get<PropsDatabase>();
        var uses = new Dictionary<string, IEnumerable<MaterialParam>>
        {
            ["house rule"] = Database.Get<GlobalEnhancementOverSeaSkillTree>().LevelConfig.SelectMany(static row => row.Skills)
                .SelectMany(static rule => rule.Value!.MaterialNeedNum),
            ["breakthrough"] = Taken(Database.Get<HeroDatabase>().OverseasHeroBreakThoughNeeds),
            ["ornament"] = Taken([ornaments.UpgradeMaterialsWhite, ornaments.UpgradeMaterialsBlue, ornaments.UpgradeMaterialsPurple]),
            ["pet"] = Database.Get<PetsDatabase>().Values.SelectMany(static pet => pet.MaterialList).SelectMany(static level => level),
            ["supplies"] = Taken([.. supplies.AirDropCDMaterial, .. supplies.AirDropDisMaterial, .. supplies.AirDropFieldMaterial]),
        };
        var texts = new TextTables(Path.Combine(AppContext.BaseDirectory, "content"), NullLogger.Instance);
        foreach (MaterialBase material in materials.Values)
        {
            string[] takers = [.. uses.Where(use => use.Value.Any(part => part.Material.Value == material)).Select(static use => use.Key)];
            string words = material.Desc.Of(texts);
            if (takers.Length > 0 && takers.Length < uses.Count)
                Assert.True(takers.SequenceEqual(uses.Keys.Where(words.Contains)), $"\"{words}\" But it goes into: {string.Join(", ", takers)}.");
        }

        static IEnumerable<MaterialParam> Taken(IEnumerable<ItemNeeds> prices) => prices.SelectMany(static price => price.MaterialList);
    }

    /// <summary>What stays unused stands in <see cref="Unreached"/> with its reason.</summary>
    [Fact]
    public void Whatever_was_built_reaches_a_player()
    {
        Content.Load<MapDatabase>();
        None(new Unreached(UsedContent.FindRoot()).All);
    }

    /// <summary>So whoever loses there after some minutes has met somebody new, too. High tide begins with four such places.</summary>
    [Fact]
    public void Each_place_begins_with_a_common_creature_that_none_before_it_has()
    {
        const int RoundsOfTwoMinutes = 6, AtHighTide = 4;
        MapConfig[] places = [.. Content.Load<MapDatabase>().OnMap.Where(static map => map is not ParkourMapConfig)];
        var known = new HashSet<Guid>();
        foreach ((MapConfig place, MapMode tide) in places.Select(static place => (place, MapMode.Easy))
            .Concat(places.Take(AtHighTide).Select(static place => (place, MapMode.Normal))))
        {
            List<EnemyGroupConfig> rounds = place.GetEnemyGroupConfigAsset(tide)!.EnemyGroupConfigs;
            Assert.True(rounds.Take(RoundsOfTwoMinutes).SelectMany(static round => round.EnemyParams)
                .Any(guest => !known.Contains(guest.Guid) && guest.GetEnemyDataConfig().Variant is { IsElite: false }), $"{place.Scene} at {tide}");
            known.UnionWith(rounds.SelectMany(static round => round.EnemyParams).Select(static guest => guest.Guid));
        }
    }
}
