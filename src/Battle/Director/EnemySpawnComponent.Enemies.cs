using Microsoft.Extensions.Logging;

namespace Vornhald.Battle.Director;

// The templates of all creatures that this battle can meet, and the creatures made of them.
public sealed partial class EnemySpawnComponent
{
    /// <summary>By the Guid of the variant.</summary>
    public Dictionary<Guid, EntityTemplateHandle> EnemyDataDic { get; private set; } = [];

    /// <summary>Creatures that fight.</summary>
    public Query EnemyEntityQuery => enemies ??= World.Query<Enemy>(typeof(Dead), typeof(Destroy));
    public int EnemyCount => EnemyEntityQuery.Count;
    Query? enemies;

    /// <summary>Makes the templates of everything that the waves can bring, and what that brings in turn.</summary>
    public void LoadEnemy()
    {
        var templates = new Dictionary<Guid, EntityTemplateHandle>();
        ActivityEnemySpawnList = FestivalContents<SpecialEnemySpawnConfig>();
        var wanted = new Queue<EnemyParam>([
            .. Waves.EnemyParams, .. ActivityEnemySpawnList.SelectMany(static guests => guests.EnemyGroupConfig.EnemyParams), .. LoadStoryEnemies(),
            .. BartendPossessEffectDatas.SelectMany(EntriesOf).SelectMany(static entry => entry.EnemyParams),
            .. Database.Get<PropsDatabase>()?.Values.SelectMany(static prop => prop.EnemyParams) ?? [],
        ]);
        while (wanted.TryDequeue(out EnemyParam? param))
        {
            if (templates.ContainsKey(param.DataGuid))
                continue;
            if (param.GetEnemyDataConfig() is ({ } kind, { } variant))
            {
                templates[param.DataGuid] = new EntityTemplateHandle(kind, variant) { Value = MakeTemplate(kind, variant) };
                foreach (EnemyParam next in variant.Behaviours.SelectMany(static logic => logic.EnemyParams))
                    wanted.Enqueue(next);
            }
            else
                Battle.Log.LogError("The waves name an unknown creature: {Kind} {Variant}", param.Guid, param.DataGuid);
        }
        // Whoever is left of the loop before may bring somebody who isn't among the new ones.
        foreach ((Guid variant, EntityTemplateHandle old) in EnemyDataDic)
        {
            if (!templates.TryAdd(variant, old))
                World.Destroy(old.Value.Root);
        }
        EnemyDataDic = templates;
        haveEnemiesChanged = false;
        ExpectCrowds();
    }

    bool haveEnemiesChanged;

    /// <summary>
    /// A drink, a blessing or a pet may have changed what creatures are like. Templates know only what there was when they
    /// were made, so whoever comes from now on is made of new ones.
    /// </summary>
    public void ChangeEnemies() => haveEnemiesChanged = true;

    void RenewEnemies()
    {
        haveEnemiesChanged = false;
        foreach (EntityTemplateHandle kind in EnemyDataDic.Values)
        {
            World.Destroy(kind.Value.Root);
            kind.Value = MakeTemplate(kind.EnemyConfig, kind.EnemyDataConfig);
        }
        Battle.Get<EndlessFate>().CurseCreatures(Battle);
    }

    /// <summary>Some of each kind at once, very many of one, and the gems that those leave.</summary>
    void ExpectCrowds()
    {
        const int Some = 64;
        EntityTemplate[] kinds = [.. EnemyDataDic.Values.Select(static kind => kind.Value)];
        World.Expect(Some, kinds);
        World.Expect(SpatialHash.UsualCrowd, [.. kinds.Take(1), Battle.Particles.Plain]);
    }

    /// <summary>Whoever comes from now on belongs to this round, whoever sends him.</summary>
    void BeginRound(int round)
    {
        Round = round;
        foreach (EntityTemplateHandle template in EnemyDataDic.Values)
        {
            if (World.Has<Recycle>(template.Value.Root))
                World.Get<Recycle>(template.Value.Root).GroupID = round;
        }
    }

    EntityTemplate MakeTemplate(EnemyConfig kind, EnemyDataConfig variant)
    {
        Entity template = EnemyFactory.Build(Battle, kind, variant);
        foreach (TemplateTag tag in variant.TemplateTags)
            tag.AddTo(World, template);
        foreach (UnitLogicVariableBase logic in variant.UnitLogicVariables.Where(logic => logic.SupportMode.HasFlag(MapMode)))
            logic.AddUnitLogic(World, template);
        foreach (BuffVariableBase buff in variant.BuffVariableBases.Concat(MapMode == MapMode.Nightmare ? variant.NightmareBuffVariableBases : []))
            buff.AddBuff(World, template);
        return World.MakeTemplate(template, variant.AIVariable?.AddAI(World, template, MapMode) ?? []);
    }

    public EntityTemplate FindTemplate(Guid variant) =>
        EnemyDataDic.TryGetValue(variant, out EntityTemplateHandle? template) ? template.Value : default;

    /// <summary>One creature with what it will drop; none when its variant is unknown. The offset is its place in its group.</summary>
    public Entity GenerateEnemy(
        Guid variant, Vector2 place, IEnemySpawnDir direction, Vector2 offset = default, bool mulProbability = false, float ratio = 0)
    {
        if (!EnemyDataDic.TryGetValue(variant, out EntityTemplateHandle? template))
        {
            Battle.Log.LogError("There is no template of the creature {Variant}: the waves of this battle don't name it.", variant);
            return Entity.Null;
        }
        Entity creature = World.Spawn(template.Value);
        World.Put(creature, new Translation(place, place.Y * Constant.YRatio));
        direction.SetDir(World, creature, offset, ref World.Random);
        EnemyDrops.Add(
            World, creature, template, mulProbability, ratio, LiquorData.EnemySpawnAddRatio, withMaterials: true, dice);
        RememberGreat(creature, variant);
        return creature;
    }
}
