using Microsoft.Extensions.Logging;

namespace Vornhald.Battle.Director;

/// <summary>The templates of all creatures that this battle can meet, and the creatures made of them.</summary>
sealed class Creatures(NightCourse night) : NightPart(night)
{
    /// <summary>All templates by the Guid of their variant.</summary>
    public Dictionary<Guid, EntityTemplateHandle> Templates { get; private set; } = [];

    /// <summary>The creatures that fight.</summary>
    public Query Fighting => fighting ??= World.Query<Enemy>(typeof(Dead), typeof(Destroy));
    Query? fighting;

    /// <summary>Makes the templates of everything that the waves can bring, and what that brings in turn.</summary>
    public void LoadEnemy()
    {
        var templates = new Dictionary<Guid, EntityTemplateHandle>();
        var wanted = new Queue<EnemyParam>([
            .. Night.Rounds.Waves.EnemyParams, .. Night.Festivals.Invite(), .. Night.Stories.Invite(), .. Night.Drinks.EnemyParams,
            .. Night.GreatOnes.Noted, .. Content.Props.Values.SelectMany(static prop => prop.EnemyParams),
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
        foreach ((Guid variant, EntityTemplateHandle old) in Templates)
        {
            if (!templates.TryAdd(variant, old))
                World.Destroy(old.Value.Root);
        }
        Templates = templates;
        haveChanged = false;
        ExpectCrowds();
    }

    bool haveChanged;

    /// <summary>
    /// A drink, a blessing or a pet may have changed what creatures are like. Templates know only what there was when they
    /// were made, so whoever comes from now on is made of new ones.
    /// </summary>
    public void Change() => haveChanged = true;

    public void RenewIfChanged()
    {
        if (!haveChanged)
            return;
        haveChanged = false;
        foreach (EntityTemplateHandle kind in Templates.Values)
        {
            World.Destroy(kind.Value.Root);
            kind.Value = MakeTemplate(kind.EnemyConfig, kind.EnemyDataConfig);
        }
        Battle.Get<EndlessFate>().CurseCreatures(Battle);
    }

    /// <summary>Makes room for some of each kind at once, very many of one, and the gems that those leave.</summary>
    void ExpectCrowds()
    {
        const int Some = 64;
        EntityTemplate[] kinds = [.. Templates.Values.Select(static kind => kind.Value)];
        World.Expect(Some, kinds);
        World.Expect(SpatialHash.UsualCrowd, [.. kinds.Take(1), Battle.Particles.Plain]);
    }

    /// <summary>Whoever comes from now on belongs to this round, whichever wave sends him.</summary>
    public void BeginRound(int round)
    {
        foreach (EntityTemplateHandle template in Templates.Values)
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
        foreach (UnitLogicVariableBase logic in variant.UnitLogicVariables.Where(logic => logic.SupportMode.HasFlag(Night.Mode)))
            logic.AddUnitLogic(World, template);
        foreach (BuffVariableBase buff in variant.BuffVariableBases.Concat(Night.Mode == MapMode.Nightmare ? variant.NightmareBuffVariableBases : []))
            buff.AddBuff(World, template);
        return World.MakeTemplate(template, variant.AIVariable?.AddAI(World, template, Night.Mode) ?? []);
    }

    public EntityTemplate FindTemplate(Guid variant) => Templates.TryGetValue(variant, out EntityTemplateHandle? template) ? template.Value : default;

    /// <summary>Makes one creature with what it will drop; none when its variant is unknown. The offset is its place in its group.</summary>
    public Entity GenerateEnemy(
        Guid variant, Vector2 place, IEnemySpawnDir direction, Vector2 offset = default, bool mulProbability = false, float ratio = 0)
    {
        if (!Templates.TryGetValue(variant, out EntityTemplateHandle? template))
        {
            Battle.Log.LogError("There is no template of the creature {Variant}: the waves of this battle don't name it.", variant);
            return Entity.Null;
        }
        Entity creature = World.Spawn(template.Value);
        World.Put(creature, new Translation(place, place.Y * Constant.YRatio));
        direction.SetDir(World, creature, offset, ref World.Random);
        EnemyDrops.Add(World, creature, template, mulProbability, ratio, Night.Drinks.Rules.EnemySpawnAddRatio, withMaterials: true, Dice);
        Night.GreatOnes.Remember(creature, variant);
        return creature;
    }

    public bool Fights(Entity creature) => World.Exists(creature) && !World.Has<Dead>(creature) && !World.Has<Destroy>(creature);
}
