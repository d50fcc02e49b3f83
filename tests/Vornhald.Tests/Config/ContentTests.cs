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
        IReadOnlyList<string> mistakes = Database.LoadDatabase(content);
        Assert.True(mistakes.Count == 0, string.Join('\n', mistakes));
        mistakes = ContentValidator.Check(content, new TextTables(content, NullLogger.Instance));
        Assert.True(mistakes.Count == 0, string.Join('\n', mistakes));
    }

    [Fact]
    public void Mistakes_are_told_with_their_place()
    {
        File.WriteAllText(Path.Combine(folder, "wrong.json"), """
            {
              "$type": "MaterialBaseDatabase",
              "Source": [
                { "$type": "CommonMaterial", "Guid": "00000000-0000-0000-0000-000000000001",
                  "Nmae": "Material.Nail" }
              ]
            }
            """);
        File.WriteAllText(Path.Combine(folder, "offers.json"), """
            { "$type": "ProductRecommendOverseaDatabase", "Source": [ { "Guid": "00000000-0000-0000-0000-000000000002",
              "Product": "00000000-0000-0000-0000-000000000003" } ] }
            """);
        IReadOnlyList<string> mistakes = Catalogue.Read(folder).Mistakes;
        Assert.Equal(2, mistakes.Count);
        Assert.Contains("wrong.json(5)", mistakes[0]);
        Assert.Contains("Nmae", mistakes[0]);
        Assert.Contains("no StoreItemOverSeaBaseConfig \"00000000-0000-0000-0000-000000000003\"", mistakes[1]);
    }

    [Fact]
    public void Whatever_would_only_be_noticed_while_playing_is_found()
    {
        Guid known = Guid.NewGuid(), unknown = Guid.NewGuid();
        var materials = new MaterialBaseDatabase
        {
            Source =
            [
                new CommonMaterial { Guid = known, IconReference = "items/none" }, new CommonMaterial { Guid = known, Name = "No.Such.Text" }, new CommonMaterial(),
                new RewardExpendableMaterial { Guid = Guid.NewGuid(), RewardBaseConfigList = [new MaterialRewardConfig(unknown, 1), new MaterialRewardConfig(known, 1)] },
            ],
        };
        List<string> mistakes = ContentValidator.Check([materials], content, new TextTables(folder, NullLogger.Instance));
        Assert.Equal(5, mistakes.Count);
        foreach (string part in new[] { "picture \"items/none\"", "text \"Config/No.Such.Text\"", "is missing", "is the same as", $"nothing has the Guid {unknown}" })
            Assert.Single(mistakes, mistake => mistake.Contains(part));
    }

    [Fact]
    public void Every_kind_of_content_has_an_example_with_all_its_fields()
    {
        string examples = Path.Combine(content, "examples");
        Catalogue read = Catalogue.Read(examples);
        Assert.True(read.Mistakes.Count == 0, string.Join('\n', read.Mistakes));
        var missing = new Dictionary<Type, string[]>();
        foreach (string file in Directory.GetFiles(examples))
        {
            string text = File.ReadAllText(file);
            foreach (Type type in KindsIn(Catalogue.Reader([]).Read(file)))
            {
                string[] lacking = [.. Written(type).Select(static field => field.Name).Where(name => !text.Contains($"\"{name}\":"))];
                if (!missing.TryGetValue(type, out string[]? least) || lacking.Length < least.Length)
                    missing[type] = lacking;
            }
        }
        // What belongs to several kinds, like a reward, is explained where it matters most.
        Assert.True(missing.Values.All(static fields => fields.Length == 0), string.Join('\n', missing
            .Where(static kind => kind.Value.Length > 0).Select(static kind => $"No example of {kind.Key.Name} explains {string.Join(", ", kind.Value)}")));
    }

    static IEnumerable<FieldInfo> Written(Type type) => type.GetFields(BindingFlags.Instance | BindingFlags.Public).Where(static field => !field.IsDefined(typeof(JsonIgnoreAttribute)));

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
            else if (thing is not null && thing.GetType() is { IsPrimitive: false, IsEnum: false } type && type.Assembly == typeof(Database).Assembly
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
