using Vornhald.PlayerData;

namespace Tests.UI;

public class WorkshopTests
{
    [Fact]
    public void Weapons_stay_and_parts_come_and_go()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        WeaponItemData weapon = account.WeaponData.WeaponList[0];
        foreach (WeaponItemData other in account.WeaponData.WeaponList.Skip(10))
            other.Enable = false;
        game.Open<WeaponWorkingUIForm>();
        game.Photograph("workshop");

        // Ten are the fewest: none of them can stay at home.
        game.Press("LockButton");
        game.Pass(0.5);
        Assert.Contains("10", game.Text("TipsText"));
        Assert.True(weapon.Enable);

        game.Press("ManageButton");
        game.Pass(0.6);
        game.Photograph("workshop-parts");

        // Drawings for other weapons hang there, too, and say who brings them.
        for (int i = 0; i < 4; i++)
            game.Drag(new Vector2(900, 1600), new Vector2(100, 1600));
        game.Pass(0.6);
        game.Photograph("workshop-locked-weapons");
        game.Press("WeaponItem"); // the last one
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(0.6);
        game.Photograph("workshop-locked-weapon");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void What_a_guest_brought_is_hung_up_once()
    {
        using var game = new GameDriver(1080, 1920);
        Account account = game.NewPlayer();
        HeroConfig guest = Database.Get<HeroDatabase>().Values.Find(hero => hero.UnlockWeapon
            && account.WeaponData.GetWeaponItemData(hero.WeaponParam.Guid) == null)!;
        account.HeroData.AddHero(guest.Guid);
        var shop = game.Open<WeaponWorkingUIForm>();
        game.WaitFor<WeaponUnlockUIForm>();
        game.Pass(0.8);
        game.Photograph("workshop-new-weapon");
        game.Strike(Key.Escape);
        game.WaitFor("the weapon to hang", () => !game.Forms.Has<WeaponUnlockUIForm>());
        game.Pass(0.5);
        game.Photograph("workshop-with-new-weapon");
        Assert.Equal(guest.WeaponParam.Guid, shop.Weapon.Guid);

        game.Forms.Close<WeaponWorkingUIForm>();
        game.Pass(0.5);
        game.Open<WeaponWorkingUIForm>();
        game.Pass(0.5);
        Assert.False(game.Forms.Has<WeaponUnlockUIForm>());
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Parts_that_deeds_have_won_lie_ready()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.AddTaskProgress("KillElite", 10);
        WeaponItemData weapon = account.WeaponData.WeaponList.First(static weapon => weapon.WonParts.Any());
        Guid won = weapon.WonParts.First().Guid;
        game.Open<WeaponWorkingUIForm>();
        Assert.Contains(weapon.PartItemList, part => part.Guid == won);
        Assert.DoesNotContain(account.WeaponData.WeaponList, static weapon => weapon.WonParts.Any());
        game.ExpectNoErrors();
    }

    [Fact]
    public void Of_two_parts_of_which_one_fits_the_player_chooses()
    {
        using var game = new GameDriver(1080, 1920);
        Account account = game.NewPlayer();
        WeaponConfig cat = Database.Get<WeaponDatabase>().Values.Find(static weapon => weapon.Name.Subject == "RocketCat")!;
        account.WeaponData.AddWeapon(cat.Guid);
        WeaponItemData weapon = account.WeaponData.GetWeaponItemData(cat.Guid)!;
        weapon.IsNewOff();
        PartConfig[] only = [.. cat.OverseasPartConfigs.Where(static part => part.IsUnique)];
        weapon.SetPartState(only[0].Guid, PartState.Enable);
        weapon.SetPartState(only[1].Guid, PartState.Disable);
        bool[] On() => [.. only.Select(part => weapon.PartItemList.Any(owned => owned.Guid == part.Guid && owned.PartState == PartState.Enable))];
        game.Open<WeaponWorkingUIForm>().Select(weapon);
        game.Press("ManageButton");
        game.Pass(0.6);

        void Choose(PartConfig part)
        {
            string name = part.Name.Of(game.Game.Texts);
            SceneObject Switch() => game.Ui.Object.Descendants().Last(thing => thing is { ActiveInTree: true, Name: "EnableButton" }
                && thing.Parent!.GetAll<RichText>().Any(text => text.PlainText == name));
            for (int i = 0; i < 9 && Switch().Rect().Center.Y is < 400 or > 1300; i++)
                game.Drag(new Vector2(300, 900), new Vector2(300, Switch().Rect().Center.Y < 400 ? 1300 : 500));
            game.Click(Switch().Rect().Center);
            game.WaitFor<UniversalDialogUIForm>();
            game.Pass(0.6);
        }

        Choose(only[1]);
        game.Photograph("workshop-only-one");
        Assert.Contains(only[0].Name.Of(game.Game.Texts), game.Text("Background/Content"));
        game.Strike(Key.Escape);
        game.Pass(0.8);
        Assert.Equal([true, false], On());
        Choose(only[1]);
        game.Press("ButtonGroup/Button");
        game.Pass(0.8);
        game.Photograph("workshop-only-one-swapped");
        Assert.Equal([false, true], On());
        game.ExpectNoErrors();
    }

    /// <summary>There are as many ways to a part as there are rules for locks.</summary>
    [Theory]
    [InlineData("Shotgun", "Needle")]
    [InlineData("Champagne", "Magnum")]
    [InlineData("Bell", "Second")]
    public void Parts_are_won_by_deeds_bought_and_built(string weaponName, string partName)
    {
        using var game = new GameDriver(1080, 1920);
        Account account = game.NewPlayer();
        WeaponConfig config = Database.Get<WeaponDatabase>().Values.Find(weapon => weapon.Name.Key == $"Weapon.{weaponName}.Name")!;
        PartConfig part = config.OverseasPartConfigs.Find(part => part.Name.Key == $"Part.{weaponName}.{partName}.Name")!;
        account.WeaponData.AddWeapon(config.Guid);
        WeaponItemData weapon = account.WeaponData.GetWeaponItemData(config.Guid)!;
        weapon.IsNewOff();
        bool Has() => weapon.PartItemList.Any(owned => owned.Guid == part.Guid);
        var shop = game.Open<WeaponWorkingUIForm>();
        shop.Select(weapon);
        game.Press("ManageButton");

        Ask();
        if (part.LockStateConfig is not MaterialAndCoinUnlockStateConfig) // that one tells when it is asked
            Assert.False(CanPress());
        game.Strike(Key.Escape);
        game.Pass(0.8);
        if (part.LockStateConfig is AchievementUnlockStateConfig)
            account.AddTaskProgress("KillElite", 10);
        account.AddCoin(5000);
        if (part.LockStateConfig is MaterialAndCoinUnlockStateConfig price)
            price.ItemNeeds.MaterialList.ForEach(need => account.MaterialPackData.AddMaterial(need.Material.Value!.Guid, need.Count));
        game.Press("OverViewButton");
        game.Press("ManageButton");
        game.Pass(0.6);
        game.Photograph("workshop-" + partName);
        long coins = account.Coin.Value;
        Ask();
        Assert.True(CanPress());
        game.Press(Yes());
        game.Pass(0.8);
        Assert.True(Has());
        Assert.Equal(part.LockStateConfig is not AchievementUnlockStateConfig, account.Coin.Value < coins);
        Assert.Empty(game.Errors);

        void Ask()
        {
            shop.OpenPartUnLock(part);
            game.Pass(0.8);
            game.Photograph($"workshop-{partName}-offer");
        }

        string Yes() => game.Forms.Has<UniversalDialogUIForm>() ? "ButtonGroup/Button" : "UnlockPartPanel/Window/ConfirmButton";
        bool CanPress() => game.Find(Yes())!.GetAll<Selectable>().First().CanPress;
    }
}
