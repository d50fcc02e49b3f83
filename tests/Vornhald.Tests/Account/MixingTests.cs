using Vornhald.PlayerData;

namespace Tests.Accounts;

/// <summary>Drinks: how they are mixed, and what they do to the next battle.</summary>
public sealed class MixingTests : IDisposable
{
    readonly Account account;
    readonly List<BartendingRawMaterial> materials;

    public MixingTests()
    {
        Content.Load<HeroDatabase>();
        account = Account.CreateNew(new Version(1, 0, 0));
        materials = Database.Get<MaterialBaseDatabase>()!.GetMaterials<BartendingRawMaterial>();
        materials.ForEach(material => account.MaterialPackData.AddMaterial(material.Guid, 9));
    }

    public void Dispose() => Account.LoadSave(null);

    static Guid[] UnitsOf(BartendingFormula recipe) =>
        [.. recipe.BartendingFormulaItems.SelectMany(static line => Enumerable.Repeat(line.RawMaterialGuid, line.MaxCount))];

    [Fact]
    public void Exactly_what_a_recipe_asks_for_gives_its_drink()
    {
        foreach (BartendingFormula recipe in Mixing.Recipes)
        {
            Guid[] units = UnitsOf(recipe);
            Assert.Equal(recipe, Mixing.FindRecipe([.. units.Reverse()]));
            Assert.NotEqual(recipe, Mixing.FindRecipe([.. units, units[0]]));
            Assert.NotEqual(recipe, Mixing.FindRecipe(units[1..]));
        }
        BartendingFormula first = Mixing.Recipes.First();
        Guid used = UnitsOf(first)[0];
        int left = 9 - UnitsOf(first).Count(unit => unit == used);
        BartendPossessEffectData drink = Mixing.Mix(UnitsOf(first))!;
        Assert.Equal((first.Guid, left), (drink.Guid, account.MaterialPackData.GetMaterialCount(used)));
        Assert.Contains(first.Guid, account.BartendingData.BartendingFormulaItemDatas);
    }

    [Theory]
    [InlineData(EffectLibraryType.Positive, 0, 0, 0)]
    [InlineData(EffectLibraryType.Positive, -2, 0, 0)]
    [InlineData(EffectLibraryType.Positive, 4.9, 1, 1)]
    [InlineData(EffectLibraryType.Positive, 5, 2, 1)]
    [InlineData(EffectLibraryType.Survive, 10, 3, 1)]
    [InlineData(EffectLibraryType.Survive, 99, 4, 1)]
    [InlineData(EffectLibraryType.Negative, 14, 3, 1)]
    [InlineData(EffectLibraryType.Negative, 15, 3, 2)]
    public void The_more_there_is_in_it_the_stronger_it_gets(EffectLibraryType kind, float points, int level, int count) =>
        Assert.Equal((level, count), Mixing.LevelOf(kind, points, [5, 10, 15, 20]));

    [Fact]
    public void Two_drinks_are_enough_and_nothing_is_wasted_on_a_third()
    {
        for (int i = 0; i < 100; i++)
        {
            account.BartendingData.PossessBartendPossessEffectiveDataList.Clear();
            BartendPossessEffectData mixture = Mixing.Mix([materials[i % 3].Guid, materials[i % 3 + 1].Guid, materials[i % materials.Count].Guid])!;
            Assert.True(mixture.IsValid);
            Assert.True(Mixing.Draw()!.IsValid);
            int left = account.MaterialPackData.GetMaterialCount(materials[0].Guid);
            Assert.Null(Mixing.Draw());
            Assert.Null(Mixing.Mix([materials[0].Guid, materials[0].Guid]));
            Assert.Equal(left, account.MaterialPackData.GetMaterialCount(materials[0].Guid));
            materials.ForEach(material => account.MaterialPackData.AddMaterial(material.Guid, 3));
        }
        account.BartendingData.PossessBartendPossessEffectiveDataList.Clear();
        Assert.Null(Mixing.Mix([materials[0].Guid]));
        account.MaterialPackData.RemoveMaterial(materials[0].Guid, int.MaxValue);
        Assert.Null(Mixing.Mix([materials[0].Guid, materials[1].Guid]));
    }

    [Fact]
    public void A_battle_feels_what_the_hero_drank()
    {
        using var app = new TestApp();
        var battle = new Battle.Director.HeadlessBattle(app.App, Database.Get<MapDatabase>()!.Values[0]);
        (float Hp, float Attack) Enter(MapMode mode)
        {
            battle.Enter(mode);
            var found = (battle.World.Get<HPData>(battle.Hero).Hp.MaxValue.Value, battle.World.Get<EquipmentData>(battle.Gains.DefaultWeaponEntity).GetValue(StatType.Atk));
            battle.Leave();
            return found;
        }
        (float hp, float attack) = Enter(MapMode.Easy);
        BartendingFormula strong = Mixing.Recipes.First(static recipe => recipe.AdditionalModiferFeatures.Exists(static modifier => modifier.StatType == StatType.Atk));
        Mixing.Hold(Mixing.Of(strong));
        BartendingEffectItemData soup = Database.Get<BartendingEffectLibraryDatabase>()!.Values.SelectMany(static library => library.BartendingEffectItemDatas)
            .First(static effect => effect.LiquorStatEntries[1].LiquorStatEntries.OfType<MaxHpStatEntry>().Any());
        Mixing.Hold(new BartendPossessEffectData { LevelDic = new() { [soup.Guid] = (2, true) } });
        (float fullHp, float fullAttack) = Enter(MapMode.Easy);
        Assert.True(fullHp > hp && fullAttack > attack, $"{hp} {fullHp} {attack} {fullAttack}");
        Assert.Empty(app.Logged);
    }
}
