using Vornhald.PlayerData;

namespace Tests.UI;

public class SuppliesTests
{
    static PropsDatabase Props => Database.Get<PropsDatabase>();

    [Theory]
    [InlineData("en"), InlineData("zh-Hans")]
    public void The_player_packs_crates_and_makes_them_better(string locale)
    {
        using var game = new GameDriver(1080, 1920, locale: locale);
        Account account = game.NewPlayer();
        PropData luggage = account.PropData;
        PropBaseConfig[] props = [.. Props.Values.Where(static prop => prop is MagnetPropConfig or HpRecoveryPropConfig or LockHpPropConfig
            or ImitationPropConfig)];
        PropBaseConfig mask = props.OfType<ImitationPropConfig>().First(), magnet = props.OfType<MagnetPropConfig>().First();
        foreach (PropBaseConfig prop in props)
            luggage.AddProp(prop.Guid, 2);
        luggage.UnLockAirDropField();
        game.Open<AirDropUIForm>();
        game.WaitFor("the things", () => game.Find("PropItem") != null);

        SceneObject Cell(PropBaseConfig prop) => game.Find("ItemScrollView/Content")!.Children[Array.IndexOf(props, prop)];
        void Use(PropBaseConfig prop, string button)
        {
            game.Click(Cell(prop).Rect().Center);
            game.Pass(0.6);
            game.Photograph($"supplies-thing-{locale}");
            game.Press(button);
            game.Pass(0.6);
        }

        Use(magnet, "MenuButton");
        Assert.Equal([magnet.Guid], luggage.CarryPropList);

        ItemNeeds cost = Props.AirDropFieldMaterial[1]; // each place costs more than the one before
        cost.MaterialList.ForEach(need => account.MaterialPackData.AddMaterial(need.Material.Value!.Guid, need.Count));
        account.Coin.Modify(cost.Coin);
        game.Press("CarryPropItem_2");
        game.Pass(0.6);
        game.Photograph($"supplies-better-{locale}");
        game.Press("UpGrade_Confirm");
        game.Pass(0.6);
        Assert.Equal((3, 0), (luggage.AirDropMaxNum, account.Coin.Value));

        // It stands for the magnet at first, of which there is one already.
        Assert.Equal(magnet.Guid, luggage.Real(mask.Guid));
        Use(mask, "MenuButton");
        Assert.Single(luggage.CarryPropList);
        game.Pass(4);
        Use(mask, "ChooseImitationButton");
        game.Click(game.Find("ImitatableScrollView/Content")!.Children[1].Rect().Center);
        game.Pass(0.5);
        game.Photograph($"supplies-mask-{locale}");
        game.Press("ImitationChoosePanel/Window/Exit");
        game.Pass(0.5);
        Use(mask, "MenuButton");
        Assert.Equal([magnet.Guid, luggage.Real(mask.Guid)], luggage.RealCarryPropList);
        game.Photograph($"supplies-{locale}");
        Vector2 place = game.Find("CarryPropItem_0")!.Rect().Center;
        game.Click(place);
        game.Click(place); // the mask has moved up, but this press wasn't meant for it
        Assert.Equal([mask.Guid], luggage.CarryPropList);
        game.ExpectNoErrors();
    }

    /// <summary>His progress comes from a newer game, or an update has taken something back.</summary>
    [Fact]
    public void What_the_game_does_not_know_takes_no_place_in_the_crate()
    {
        using var game = new GameDriver();
        PropData luggage = game.NewPlayer().PropData;
        var unknown = Guid.NewGuid();
        luggage.AddProp(unknown, 1);
        luggage.AddCarryProp(unknown);
        PropBaseConfig mask = Props.Values.OfType<ImitationPropConfig>().First();
        luggage.AddProp(mask.Guid, 1);
        luggage.ImitationPropDic[mask.Guid] = unknown;
        game.Open<AirDropUIForm>();
        game.Press("PropItem");
        game.Press("MenuButton");
        Assert.Equal([mask.Guid], luggage.CarryPropList);
        Loadout night = Account.Instance.Pack(Account.Instance.CurrentHeroGuid, Database.Get<MapDatabase>().Values[0]);
        Assert.True(Props.Find(night.Imitations[mask.Guid]) is { Imitatable: true }); // or its crate would be empty
        game.ExpectNoErrors();
    }
}
