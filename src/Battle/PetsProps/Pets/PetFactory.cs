namespace Vornhald.Battle.PetsProps;

/// <summary>Brings pets into a battle.</summary>
static class PetFactory
{
    /// <summary>The pet joins the battle, with all that it has learnt.</summary>
    public static Entity Create(BattleContext battle, PetBaseConfig config, Vector2 place)
    {
        World world = battle.World;
        StagePets stage = battle.Get<StagePets>();
        Entity pet = Build(battle, config, place), hero = battle.Hero;
        if (config.NoActiveSkill)
            config.PassiveSkillInvoke(battle, pet);
        stage.StagePetEntities.Add(pet);
        bool counts = battle.Get<HeroFeatures>().HasEnhancements; // what it has learnt doesn't where everybody fights alike
        foreach (PetAttributeBaseConfig trait in counts ? PetAttributeBaseConfig.Of(battle.Loadout.Pet(config.Guid)?.Traits) : [])
        {
            trait.StatEntryList.ForEach(entry => entry.Invoke(battle, hero));
            trait.PetEntryList.ForEach(entry => entry.Invoke(world, pet));
            if (battle.Frame.Find<HeroGains>() is { } gains)
                gains.WeaponDictionary.ForEach(weapon => gains.Bonuses.Change(weapon, trait.StatModiferList));
        }
        battle.News.PetCame?.Invoke(pet);
        return pet;
    }

    /// <summary>Brings so many pets that aren't there yet: first those that the player takes along, then others of his, then any.</summary>
    public static void CreateRandom(BattleContext battle, int count, Vector2 place)
    {
        for (int i = 0; i < count; i++)
        {
            PetBaseConfig[] absent = [.. Absent(battle)];
            if (absent.Length == 0)
                return;
            int rank = absent.Max(Rank);
            PetBaseConfig[] best = [.. absent.Where(pet => Rank(pet) == rank)];
            Create(battle, best[battle.World.Random.NextInt(best.Length)], place);
        }

        int Rank(PetBaseConfig pet) => battle.Loadout.Pet(pet.Guid) switch { { IsCarried: true } => 2, not null => 1, null => 0 };
    }

    /// <summary>Brings pets back into a battle that was interrupted, with the luck that they had brought.</summary>
    public static void Return(BattleContext battle, BattleSnapshot night)
    {
        float luck = night.m_PetAddLucky;
        foreach ((int number, Guid guid) in night.m_StagePets.Index())
        {
            if (Content.Pets.Find(guid) is not { } config)
                continue;
            Entity pet = Create(battle, config, night.m_HeroPos);
            UnitMemory.Return(battle.World, pet, night.m_PetValues.ElementAtOrDefault(number));
            if (luck > 0 && config is DivinerPetConfig)
                battle.World.Put(pet, new Diviner { TotalAddLucky = luck });
        }
        battle.World.Get<Player>(battle.Hero).Lucky.BasicValue += luck;
    }

    /// <summary>All pets that aren't in the battle yet.</summary>
    public static IEnumerable<PetBaseConfig> Absent(BattleContext battle) =>
        Content.Pets.Values.Where(pet => !battle.Get<StagePets>().ExistPetInBattle(battle.World, pet.Guid));

    static Entity Build(BattleContext battle, PetBaseConfig config, Vector2 place)
    {
        Entity pet = battle.World.Create(
            new Pet { PetGuid = config.Guid }, new Translation(place), new Rotation(), new NonUniformScale(1), new LocalToWorld(),
            new PetMove
            {
                MaxRange = config.MaxRange, ColdDownRange = config.ColdDownRange, SpeedRange = config.SpeedRange,
                Direction = Vector2.UnitX, TargetDir = Vector2.UnitX,
            },
            new PetBehavior { NoActiveSkill = config.NoActiveSkill, MoveWhenSkill = config.MoveWhenSkill },
            SpriteColor.White, new SpriteUv(), new SpritePivot { Value = config.Pivot }, new SpriteMatrix(), new SpriteTransform { Scale = 1 });
        if (!config.NoActiveSkill)
        {
            ref PetBehavior behavior = ref battle.World.Get<PetBehavior>(pet);
            behavior.ColdDownValue = config.SkillColdDownTime[config.Level] * battle.Get<StagePets>().PetSkillColdDownRatio;
            behavior.SkillTime = config.SkillTime[config.Level];
        }
        battle.AddAnimator(pet, config.SpriteReference.Address);
        return pet;
    }
}
