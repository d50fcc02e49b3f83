namespace Vornhald.UI;

/// <summary>
/// What opens when in the tavern, be it a place or a button: something new after each night until all is open, and never a flood.
/// The account remembers what is open, so nothing closes for anybody when this table changes.
/// </summary>
public static class Openings
{
    /// <summary>How many new things a player can look at between two nights.</summary>
    const int MostAtOnce = 2;

    /// <param name="After">How many nights out pass before there is a use for it.</param>
    sealed record Opening(Type Screen, int After)
    {
        /// <summary>Whether the player has found something for it, so that it comes on the first evening on which nothing else is due.</summary>
        public Func<bool> HasUse { get; init; } = static () => false;
        /// <summary>Whether it can't wait, as when somebody has moved in, or a ticket has been paid for.</summary>
        public Func<bool> IsNeeded { get; init; } = static () => false;
        /// <summary>What the player can open with it on the same evening, so that there has to be room for both.</summary>
        public Type? LeadsTo { get; init; }
        public string Name => Screen.Name;
    }

    /// <summary>
    /// All that opens, in the order in which a newcomer can use it. What tasks ask for opens with them, however early that is.
    /// </summary>
    static readonly Opening[] all =
    [
        new(typeof(GlobalEnhancementOverSeaUIForm), 1),
        new(typeof(NoviceGuidanceTaskUIForm), 1),
        new(typeof(DailyWeeklyOverSeaTaskUIForm), 2), // what it pays for has begun with the first night: later it would be a flood of coins
        new(typeof(OverseasHeroManageUIForm), 2) { IsNeeded = static () => Account.Instance.HeroData.HeroItemList.Count > 1 },
        // Before what waits since yesterday, or it would find no room. A ticket for crates lies in its first basket.
        new(typeof(StoreOverSeaUIForm), 4) { LeadsTo = typeof(SupplyBoxUIForm) },
        new(typeof(RepositoryUIForm), 3),
        new(typeof(BartendingUIForm), 3),
        new(typeof(WeaponWorkingUIForm), 5),
        new(typeof(EventUIForm), 6),
        new(typeof(SupplyBoxUIForm), 6) { IsNeeded = static () => SupplyBoxes.OnOffer.Exists(static box => box.Tickets > 0) },
        new(typeof(NoviceTaskUIForm), 7),
        new(typeof(MailBoxUIForm), 8),
        new(typeof(SummerDrinkUIForm), 9),
        new(typeof(PetUIForm), 10) { IsNeeded = static () => Account.Instance.PetData.PetItemList.Count > 0 },
        new(typeof(CdPlayerUIForm), 11) { HasUse = static () => Account.Instance.CdData.OwnedList.Count > 1 },
        new(typeof(AirDropUIForm), 13) { HasUse = static () => Account.Instance.PropData.PropDic.Count > 0 },
        new(typeof(PassOverSeaUIForm), 14),
        new(typeof(CollectionUIForm), 16) { HasUse = static () => Account.Instance.CollectionData.GetCollectionsCount() > 0 },
        new(typeof(ChaoticSpaceUIForm), ChaoticSpaceUIForm.FirstNight),
    ];

    static OpeningData Memory => Account.Instance.OpeningData;
    static IEnumerable<Opening> Closed => all.Where(static one => !Memory.Open.Contains(one.Name) && UIForms.Find(one.Name) != null);

    public static bool IsOpen<T>() where T : UIFormBase => IsOpen(typeof(T).Name);

    /// <summary>What doesn't stand in the table always is.</summary>
    public static bool IsOpen(string screen)
    {
        Update();
        return Memory.Open.Contains(screen) || !Array.Exists(all, one => one.Name == screen);
    }

    /// <summary>How many evenings ago something was due.</summary>
    public static int EveningsSince<T>() where T : UIFormBase =>
        Math.Max(0, HallScene.Nights - Array.Find(all, static one => one.Screen == typeof(T))!.After);

    /// <summary>Whether it has opened since the player's last night out, and he hasn't been there yet.</summary>
    public static bool IsNew(string screen) => New.Any(one => one.Name == screen);

    public static IEnumerable<Type> New
    {
        get
        {
            Update();
            return all.Where(static one => Memory.New.Contains(one.Name)).Select(static one => one.Screen);
        }
    }

    /// <summary>Whoever has been led there, as from a hero to the shop, finds the way alone from now on.</summary>
    public static void See(string screen)
    {
        if (!Account.HasInstance)
            return;
        if (Array.Exists(all, one => one.Name == screen))
            Memory.Add(screen, isNew: false);
        Memory.See(screen);
    }

    /// <summary>An account without any memory gets, night by night, what its nights would have brought.</summary>
    static void Update()
    {
        while (Memory.Nights < HallScene.Nights)
        {
            Memory.ComeHome();
            OpenNeeded();
            int room = MostAtOnce - Memory.New.Count;
            foreach (Opening due in Closed.Where(static one => one.After <= Memory.Nights).ToArray())
            {
                int size = due.LeadsTo == null || Memory.Open.Contains(due.LeadsTo.Name) ? 1 : 2;
                if (size > room)
                    continue;
                Memory.Add(due.Name);
                room -= size;
            }
            if (Memory.New.Count == 0 && Closed.MaxBy(static one => one.HasUse()) is { } next)
                Memory.Add(next.Name);
        }
        OpenNeeded();
    }

    static void OpenNeeded()
    {
        foreach (Opening needed in Closed.Where(static one => one.IsNeeded() || TaskWay.IsAskedFor(one.Screen)).ToArray())
            Memory.Add(needed.Name);
    }
}
