using Vornhald.PlayerData;

namespace Tests.Accounts;

/// <summary>What drinks do to the next battle.</summary>
public sealed class DrinkTests
{
    readonly Account account;

    public DrinkTests()
    {
        Content.Load<HeroDatabase>();
        account = Account.CreateNew(new Version(1, 0, 0));
    }

    [Fact]
    public void No_drink_makes_faster_and_slower()
    {
        for (int i = 0; i < 200; i++)
        {
            object[] subjects = [.. Bartender.Lucky().EffectLevelDic.Keys.SelectMany(static effect =>
                effect.LiquorStatEntries[0].LiquorStatEntries.Select(static entry => (object)entry.GetType())
                .Concat(effect.LiquorStatEntries[0].LiquorStatModifiers.Select(static modifier => (object)modifier.StatType)))];
            Assert.Distinct(subjects);
        }
    }

    [Fact]
    public void A_battle_feels_what_the_hero_drank()
    {
        using var app = new TestApp();
        var battle = new Battle.Director.HeadlessBattle(app.App, Database.Get<MapDatabase>().Values[0]);
        (float Hp, float Attack) Enter(MapMode mode)
        {
            battle.Enter(mode);
            var found = (battle.World.Get<HPData>(battle.Hero).Hp.MaxValue.Value, battle.World.Get<EquipmentData>(battle.Gains.DefaultWeaponEntity)
                .GetValue(StatType.Atk));
            battle.Leave();
            return found;
        }
        (float hp, float attack) = Enter(MapMode.Easy);
        BartendingFormula strong = Database.Get<BartendingFormulaDatabase>().Values.First(static recipe =>
            recipe.AdditionalModiferFeatures.Exists(static modifier => modifier.StatType == StatType.Atk));
        List<BartendPossessEffectData> held = account.BartendingData.PossessBartendPossessEffectiveDataList;
        held.Add(new BartendPossessEffectData { Guid = strong.Guid, isFormula = true });
        BartendingEffectItemData soup = Database.Get<BartendingEffectLibraryDatabase>().Values.SelectMany(static library => library.BartendingEffectItemDatas)
            .First(static effect => effect.LiquorStatEntries[1].LiquorStatEntries.OfType<MaxHpStatEntry>().Any());
        held.Add(new BartendPossessEffectData { LevelDic = new() { [soup.Guid] = new(2, true) } });
        (float fullHp, float fullAttack) = Enter(MapMode.Easy);
        Assert.True(fullHp > hp && fullAttack > attack, $"{hp} {fullHp} {attack} {fullAttack}");
        Assert.Empty(app.Logged);
    }
}
