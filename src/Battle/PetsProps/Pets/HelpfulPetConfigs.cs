namespace Vornhald.Battle.PetsProps;

// Pets that bring something, or help the other pets.

/// <summary>Draws gems and coins to the hero from around the place where it stood.</summary>
public sealed class MagneticMaidPetConfig : PetBaseConfig
{
    /// <summary>How far it reaches, by its level.</summary>
    public GhostWitchBuffValue Radius = new();

    public override void SkillInvoke(BattleContext battle, Entity pet)
    {
        var (place, radius) = (battle.World.Get<Translation>(pet).XY, Radius.Value(Level));
        ShowSkill(battle, place, 1, SkillTime[Level]);
        battle.Repeat(SkillTime[Level], () => PetSkills.Gather(battle, place, radius, withCoins: true));
    }
}

/// <summary>Lets all pets use their skills sooner.</summary>
public sealed class LogisticsCatPetConfig : PetBaseConfig
{
    /// <summary>How much less they wait, by its level: 0.2 is a fifth.</summary>
    public GhostWitchBuffValue ColdDownRatio = new();

    public override void PassiveSkillInvoke(BattleContext battle, Entity pet)
    {
        StagePets pets = battle.Get<StagePets>();
        pets.PetSkillColdDownRatio = 1 - ColdDownRatio.Value(Level);
        foreach (Entity other in pets.StagePetEntities)
            battle.World.Get<PetBehavior>(other).ColdDownValue *= pets.PetSkillColdDownRatio;
    }
}

/// <summary>Makes all pets stronger.</summary>
public sealed class GhostWitchPetConfig : PetBaseConfig
{
    /// <summary>How much stronger they are, by its level: 0.2 is a fifth.</summary>
    public List<float> SkillAddRatio = [];

    public override void PassiveSkillInvoke(BattleContext battle, Entity pet) => battle.Get<StagePets>().GhostWitchBuffRatio = SkillAddRatio[Level];
}

/// <summary>Creatures come faster while the hero is in a frenzy, which it greets.</summary>
public sealed class TyrannicalDevilPetConfig : PetBaseConfig
{
    const float Greets = 1.4f;

    /// <summary>How much faster groups come in a frenzy, by its level.</summary>
    public GhostWitchBuffValue EnemySpawnAddRatio = new();

    public override void PassiveSkillInvoke(BattleContext battle, Entity pet)
    {
        battle.Get<StagePets>().FanaticismEnemySpawnAddRatio = EnemySpawnAddRatio.Value(Level);
        battle.Start(async left =>
        {
            bool IsInFrenzy() => battle.World.Has<FanaticismStatus>(battle.Hero);
            while (true)
            {
                await Wait.Until(IsInFrenzy, left);
                battle.World.Get<PetBehavior>(pet).SwitchTo(PetBehaviorType.Attack);
                CreateWitchTemplate(battle, pet);
                Entity effect = ShowSkill(battle, pet, MathUtility.Infinity);
                await CustomTask.Delay(TimeSpan.FromSeconds(Greets), left);
                battle.World.Get<PetBehavior>(pet).SwitchTo(PetBehaviorType.Search);
                await Wait.Until(() => !IsInFrenzy(), left);
                if (battle.World.Exists(effect))
                    battle.World.Add<Destroy>(effect);
            }
        });
    }
}

/// <summary>Uses its skill at each new level of the hero.</summary>
public abstract class LevelUpPetConfig : PetBaseConfig
{
    protected abstract void CelebrateLevel(BattleContext battle, Entity pet);

    public sealed override void PassiveSkillInvoke(BattleContext battle, Entity pet) => battle.Start(async left =>
    {
        var gains = battle.Gains;
        int level = gains.Level;
        while (true)
        {
            await Wait.Until(() => level < gains.Level, left);
            level++;
            CreateWitchTemplate(battle, pet);
            CelebrateLevel(battle, pet);
        }
    });
}

/// <summary>Lets the others use their skills sooner, which is worth a firework.</summary>
public sealed class RabbitGirlPetConfig : LevelUpPetConfig
{
    const float Fuse = 1.5f, Burst = 0.5f;

    /// <summary>How many seconds sooner, by its level.</summary>
    public GhostWitchBuffValue ReduceCdTime = new();

    protected override void CelebrateLevel(BattleContext battle, Entity pet) => battle.Start(async left =>
    {
        foreach (Entity other in battle.Get<StagePets>().StagePetEntities)
            battle.World.Get<PetBehavior>(other).SkillColdDownTimer += ReduceCdTime.Value(Level);
        await CustomTask.Delay(TimeSpan.FromSeconds(Fuse), left);
        battle.Particles.Create(new(SpriteSheetParticleValue.RabbitGirlFirework)
        {
            Position = new(battle.World.Get<Translation>(pet).XY + new Vector2(0, 4), 0), Scale = new(4), LifeTime = Burst,
        });
    });
}

/// <summary>Tells the hero's fortune, and makes it come true.</summary>
public sealed class DivinerPetConfig : PetBaseConfig
{
    const float Shows = 2;

    // These values go by the pet's level.
    public GhostWitchBuffValue AddLuckyProbability = new();
    public GhostWitchBuffValue AddLuckyNum = new();
    /// <summary>The most luck that it brings in one battle.</summary>
    public List<float> UpperLimit = [];

    public override void SkillInvoke(BattleContext battle, Entity pet)
    {
        World world = battle.World;
        bool isLucky = world.Random.Chance(AddLuckyProbability.Value(Level));
        Say(battle, pet, isLucky ? SpriteSheetParticleValue.PetLuck : SpriteSheetParticleValue.PetDoom, Shows);
        if (!isLucky)
            return;
        world.TryGet(pet, out Diviner fortune);
        float luck = Math.Min(AddLuckyNum.Value(Level), UpperLimit[Level] - fortune.TotalAddLucky);
        if (luck <= 0)
            return;
        world.Put(pet, new Diviner { TotalAddLucky = fortune.TotalAddLucky + luck });
        world.Get<Player>(battle.Hero).Lucky.BasicValue += luck;
    }
}
