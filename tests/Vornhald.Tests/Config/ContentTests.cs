using System.Collections;
using System.Reflection;
using System.Text.Json.Serialization;
using Engine.Data;
using Microsoft.Extensions.Logging.Abstractions;

namespace Tests.Config;

public sealed class ContentTests : IDisposable
{
    static readonly string content = Path.Combine(AppContext.BaseDirectory, "content");
    readonly string folder = Directory.CreateTempSubdirectory("vornhald-content-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Content_has_no_mistakes()
    {
        IReadOnlyList<string> mistakes = GameContent.Load(content);
        Assert.True(mistakes.Count == 0, string.Join('\n', mistakes));
        mistakes = ContentValidator.Check(content, new TextTables(content, NullLogger.Instance));
        Assert.True(mistakes.Count == 0, string.Join('\n', mistakes));
    }

    string Write(string name, string text)
    {
        string file = Path.Combine(folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        return file;
    }

    [Fact]
    public void Mistakes_are_told_with_their_place()
    {
        Write("wrong.json", """
            {
              "$type": "MaterialBaseDatabase",
              "Source": [
                { "$type": "CommonMaterial", "Guid": "00000000-0000-0000-0000-000000000001",
                  "Nmae": "Material.Nail" }
              ]
            }
            """);
        Write("offers.json", """
            { "$type": "ProductRecommendOverseaDatabase", "Source": [
              { "Guid": "00000000-0000-0000-0000-000000000002", "Product": "00000000-0000-0000-0000-000000000003" },
              { "Guid": "00000000-0000-0000-0000-000000000004", "Product": "00000000-0000-0000-0000-000000000001" } ] }
            """);
        IReadOnlyList<string> mistakes = GameContent.Read(folder).Mistakes;
        Assert.Equal(2, mistakes.Count); // what stands in a file that can't be read isn't missed besides
        Assert.Contains("wrong.json(5): CommonMaterial has no \"Nmae\". Is it Name?", mistakes[0]);
        Assert.Contains("offers.json(2): There is no StoreItemOverSeaBaseConfig \"00000000-0000-0000-0000-000000000003\"", mistakes[1]);
    }

    [Fact]
    public void Whatever_would_only_be_noticed_while_playing_is_found()
    {
        Write("text/Config/few.json", """
            {
              "Few.Name": ["Few", "少", "少"],
              "Few.Two": ["Two", "二"],
              "Few.None": ["None", "", "無"]
            }
            """);
        Write("config/things.json", """
            { "$type": "MaterialBaseDatabase", "Source": [
              { "$type": "CommonMaterial", "Guid": "00000000-0000-0000-0000-000000000001", "Name": "Few.Name", "IconReference": "items/lemmon" },
              { "$type": "CommonMaterial", "Guid": "00000000-0000-0000-0000-000000000001", "Name": "Few.Nmae" },
              { "$type": "CommonMaterial", "Name": "Few.Name" },
              { "$type": "RewardExpendableMaterial", "Guid": "00000000-0000-0000-0000-000000000004", "Name": "Few.Name", "RewardBaseConfigList": [
                { "$type": "MaterialRewardConfig", "MaterialGuid": "00000000-0000-0000-0000-000000000001", "Count": 1 },
                { "$type": "MaterialRewardConfig", "MaterialGuid": "00000000-0000-0000-0000-000000000005", "Count": 1 } ] } ] }
            """);
        Write("config/crab.json", """
            { "$type": "EnemyConfig", "Guid": "00000000-0000-0000-0000-000000000006",
              "SpriteReference": "battle/enemies/gloop", "ColliderShape2D": { "Radius": 1 },
              "EnemyDataConfigs": [ { "Guid": "00000000-0000-0000-0000-000000000007",
                "Hp": -3,
                "UnitLogicVariables": [ { "$type": "BlackHoleLogicVariable", "Value": { "Distance": 1 } } ],
                "DropConfigs": [ { "$type": "ExpDropConfig", "Count": 3 } ] } ] }
            """);
        Write("config/place.json", """
            { "$type": "MapConfig", "Guid": "00000000-0000-0000-0000-000000000008", "Name": "Few.Name",
              "Scene": "moon" }
            """);
        Write("config/attic.json", """
            { "$type": "MapConfig", "Guid": "00000000-0000-0000-0000-00000000000d", "Name": "Few.Name", "MapIndex": 1 }
            """);
        Write("config/hen.json", """
            { "$type": "HeroConfig", "Guid": "00000000-0000-0000-0000-00000000000e", "Name": "Few.Name",
              "AdditionalFeatures": [ { "$type": "ShieldStatEntry", "Shield": { "ShieldCount": 1 } },
                { "$type": "EnemyDropCoinEntry", "WorthRange": { "X": 0.05, "Y": 0.05 } } ] }
            """);
        Write("maps/puddle.json", """{ "$type": "BattleMap", "Rows": ["...", ".."] }""");
        Write("config/cook.json", """
            { "$type": "DialogConfig", "Guid": "00000000-0000-0000-0000-000000000009", "Name": "Few.Name",
              "Key": "Cook" }
            """);
        Write("config/party.json", """
            { "$type": "StoreActivityConfig", "Guid": "00000000-0000-0000-0000-00000000000f", "Name": "Few.Name",
              "UIFormClassName": "ActivtyUIForm" }
            """);
        Write("config/parts.json", """
            { "$type": "WeaponDatabase", "Source": [ { "Guid": "00000000-0000-0000-0000-00000000000a", "Name": "Few.Name", "Desc": "Few.Name",
              "IconReference": "weapons/bow", "OverseasPartConfigs": [
              { "Guid": "00000000-0000-0000-0000-00000000000b", "Name": "Few.Name", "Desc": "Few.Name", "IconReference": "weapons/bow" },
              { "Guid": "00000000-0000-0000-0000-00000000000c", "Name": "Few.Name", "Desc": "Few.Name", "IconReference": "weapons/bow",
                "StatModifiers": [ { "StatType": "ColdDown", "ModiferType": "Scale", "Value": -12 } ],
                "AttackBuff": [ { "$type": "FreezeBuffVariable", "Probability": 20 } ] } ] } ] }
            """);
        foreach (string linked in new[] { "art", "forms" })
            File.CreateSymbolicLink(Path.Combine(folder, linked), Path.Combine(content, linked));

        Catalogue read = GameContent.Read(Path.Combine(folder, "config"));
        Assert.Empty(read.Mistakes);
        List<string> mistakes = ContentValidator.Check(read, folder, new TextTables(folder, NullLogger.Instance));
        string[] expected =
        [
            "few.json(3): \"Few.Two\" needs 3 texts", "few.json(4): \"Few.None\" needs 3 texts",
            "things.json(2): Source[0].IconReference: there is no picture \"items/lemmon\" in content/art. Is it items/lemon?",
            "things.json(3): Source[1].Name: there is no text \"Few.Nmae\" in content/text/Config. Is it Few.Name",
            "things.json(3): Source[1].Guid is the same as that of", "things.json(4): Source[2].Guid is missing",
            "things.json(7): Source[3].RewardBaseConfigList[1].MaterialGuid: nothing has the Guid",
            "crab.json(1): Name is missing", "crab.json(4): EnemyDataConfigs[0].Hp is -3", "EnemyDataConfigs[0].SpeedStages has no Speed",
            "crab.json(5): EnemyDataConfigs[0].UnitLogicVariables[0].Value.Duration is missing", "UnitLogicVariables[0].Value.Radius is missing",
            "hen.json(3): AdditionalFeatures[1].WorthRange is", "attic.json(1): Guid: nobody can ever go there",
            "hen.json(2): AdditionalFeatures[0].Shield.Time is missing",
            "crab.json(6): EnemyDataConfigs[0].DropConfigs: none of these is ever drawn",
            "place.json(2): Scene: there is no ground \"moon\"", "cook.json(2): Key: \"Cook\" has no seat",
            "party.json(2): UIFormClassName: there is no form \"ActivtyUIForm\"",
            "parts.json(3): Source[0].OverseasPartConfigs[0] changes nothing",
            "parts.json(5): Source[0].OverseasPartConfigs[1].StatModifiers[0].Value takes everything away",
            "parts.json(6): Source[0].OverseasPartConfigs[1].AttackBuff[0].Value.Time is missing", "AttackBuff[0].Probability is 20, but 1 is always",
            "puddle.json: Row 2 has 2 cells",
        ];
        foreach (string part in expected)
            Assert.True(mistakes.Count(mistake => mistake.Contains(part)) == 1, $"{part} isn't told once in\n{string.Join('\n', mistakes)}");
    }

    [Fact]
    public void Waves_may_call_creatures_by_their_names()
    {
        Write("gull.json", """
            { "$type": "EnemyConfig", "Guid": "00000000-0000-0000-0000-000000000001",
              "EnemyDataConfigs": [ { "Guid": "00000000-0000-0000-0000-000000000002", "Name": "fat" } ] }
            """);
        Write("noon.json", """
            { "$type": "EnemyGroupConfigAsset", "EnemyGroupConfigs": [ { "EnemySubGroupConfigs": [ { "EnemyParams": [
              "gull.fat*3",
              "gull.fatt" ] } ] } ] }
            """);
        Catalogue read = GameContent.Read(folder);
        Assert.Contains("noon.json(3): There is no creature \"gull.fatt\". Is it gull.fat?", Assert.Single(read.Mistakes));
        EnemyParam fat = ((EnemyGroupConfigAsset)read.Get("noon")!).EnemyGroupConfigs[0].EnemySubGroupConfigs[0].EnemyParams[0];
        Assert.Equal((1, 2, 3), (fat.Guid.ToByteArray()[15], fat.DataGuid.ToByteArray()[15], fat.Weight));
    }

    [Fact]
    public void Every_kind_of_content_has_an_example_with_all_its_fields()
    {
        string examples = Path.Combine(content, "examples");
        Catalogue read = GameContent.Read(examples);
        // Whoever copies one writes its texts and draws its guest a seat.
        string[] mistakes = [.. read.Mistakes, .. ContentValidator.Check(read, content, new TextTables(content, NullLogger.Instance))
            .Where(static mistake => !mistake.Contains("there is no text") && !mistake.Contains("has no seat"))];
        Assert.True(mistakes.Length == 0, string.Join('\n', mistakes));
        var missing = new Dictionary<Type, string[]>();
        foreach (string file in Directory.GetFiles(examples))
        {
            string text = File.ReadAllText(file);
            foreach (Type type in KindsIn(GameContent.Reader.Read(file)))
            {
                string[] lacking = [.. Written(type).Select(static field => field.Name).Where(name => !text.Contains($"\"{name}\":"))];
                if (!missing.TryGetValue(type, out string[]? least) || lacking.Length < least.Length)
                    missing[type] = lacking;
            }
        }
        Assert.Empty(GameContent.Load(content));
        Assert.Equal("", string.Join(", ",
            Database.All.OfType<IDatabase>().Where(database => database.All.Any() && !missing.Keys.Any(database.ElementType.IsAssignableFrom))
            .Select(static database => database.ElementType.Name)));
        // What belongs to several kinds, like a reward, is explained where it matters most.
        Assert.True(missing.Values.All(static fields => fields.Length == 0), string.Join('\n', missing
            .Where(static kind => kind.Value.Length > 0).Select(static kind => $"No example of {kind.Key.Name} explains {string.Join(", ", kind.Value)}")));
    }

    static IEnumerable<FieldInfo> Written(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public).Where(static field => !field.IsDefined(typeof(JsonIgnoreAttribute)));

    /// <summary>A thing of content and all things in it, except those that are written as one text or number.</summary>
    static HashSet<Type> KindsIn(object whole)
    {
        var found = new HashSet<Type>();
        var open = new Stack<object?>([whole]);
        while (open.TryPop(out object? thing))
        {
            if (thing is IEnumerable list and not string)
            {
                foreach (object? item in list)
                    open.Push(item);
            }
            else if (thing is not null && thing.GetType() is { IsPrimitive: false, IsEnum: false } type && GameContent.Assemblies.Contains(type.Assembly)
                && !type.GetMethods().Any(static method => method.Name == "op_Implicit"))
            {
                found.Add(type);
                foreach (FieldInfo field in Written(type))
                    open.Push(field.GetValue(thing));
            }
        }
        return found;
    }
}
