namespace Tests.UI;

/// <summary>Wrong names in any screen show here, without opening it.</summary>
public class AllLayoutsTests
{
    /// <summary>Code shows one at a time of what lies in these places, moves them apart, or lets them slide in.</summary>
    static readonly string[] arranged =
    [
        "BattleFinishUIForm/Buttons", "BattleInfoUIForm/MagnetAdReward", "SideTips/Offer", "MenuArea/DropDown",
        "HeroPreviewUIForm/WeaponAndAttributeArea/WeaponScrollView/Weapon_",
        "HeroSkinChangePanel/Window/UsingImage", "HeroSkinChangePanel/Window/LockImage", "StoreUIForm/SkinScrollView",
        "SupplyBoxInsufficientPanel/Window/ExchangeComfirm",
        "WeaponPartItem/Unlock", "WeaponWorkingUIForm/WeaponArea/UseButton", "DailySignItem/SignIn", "BestAward/SignIn",
    ];

    [Fact]
    public void Every_layout_loads_binds_its_class_and_plays_its_states()
    {
        using var game = new GameDriver();
        var faults = new List<string>();
        Dictionary<string, Type> classes = typeof(UIBase).Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(UIBase)) && !type.IsAbstract)
            .Where(static type => !type.IsDefined(typeof(UIAssetNameAttribute), inherit: false)).ToDictionary(static type => type.Name);
        foreach (string name in game.Forms.Layouts.Names)
        {
            SceneObject? made = null;
            try
            {
                made = game.Finish(game.Forms.Layouts.Create(name, game.Ui.Object));
                if (classes.TryGetValue(name, out Type? type))
                    ((UIBase)Activator.CreateInstance(type)!).BindSceneObject(made);
                made.Active = true;
                foreach (Animator animator in made.GetAll<Animator>())
                {
                    foreach (string state in animator.States.ToArray())
                    {
                        Task ended = animator.Play(state);
                        animator.Skip();
                        Assert.True(ended.IsCompleted, $"The state {state} of {name} doesn't end.");
                    }
                }
                game.Frames(2);
                game.Photograph("layouts/" + name);
                faults.AddRange(ScreenFaults.Find(made).Where(static fault => !arranged.Any(fault.Contains)));
            }
            catch (Exception error)
            {
                faults.Add($"{name}: {error.GetBaseException().Message}");
            }
            made?.Destroy(); // or all others would lie under it
        }
        faults.AddRange(game.Errors);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
