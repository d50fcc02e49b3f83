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
        game.WaitFor<UniversalDialogUIForm>();
        game.Strike(Key.Escape);
        game.WaitFor("the dialog to go", () => !game.Forms.Has<UniversalDialogUIForm>());
        Assert.True(weapon.Enable);

        game.Press("ManageButton");
        game.Pass(0.6);
        game.Photograph("workshop-parts");
        Assert.Empty(game.Errors);
    }
}
