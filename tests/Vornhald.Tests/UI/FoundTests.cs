using Vornhald.Battle.Core;
using Vornhald.Battle.Events;
using Vornhald.Config;
using Vornhald.PlayerData;

namespace Tests.UI;

public class FoundTests : InBattle
{
    [Fact]
    public void The_battle_waits_while_the_player_looks_at_what_he_found_one_after_the_other()
    {
        CollectionConfig[] found = [.. Database.Get<CollectionDatabase>()!.Values.Take(2)];
        foreach (CollectionConfig item in found)
            BattleContext.Current!.Events.Raise(new OnClaimStoryItemEvent(item.Guid));
        foreach (CollectionConfig item in found)
        {
            game.WaitFor<BattleCollectionUIForm>();
            game.Pass(0.5);
            Assert.True(BattleContext.Current!.Clock.IsPaused);
            Assert.Equal(item.Name.Of(game.Game.Texts), game.Text("Dialog/Name"));
            game.Photograph("found");
            game.Press("Confirm");
            game.Pass(0.5);
        }
        game.WaitFor("the battle to go on", static () => !BattleContext.Current!.Clock.IsPaused);
        Assert.Equal(2, Account.Instance.CollectionData.GetCollectionsCount());
        game.ExpectNoErrors();
    }
}
