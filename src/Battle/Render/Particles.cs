namespace Vornhald.Battle.Render;

/// <summary>
/// Makes particles: from a pass, where they exist from the end of the tick on, or at once on the main thread.
/// </summary>
public sealed class Particles
{
    readonly BattleContext battle;
    readonly EntityTemplate[] templates = new EntityTemplate[1 << 4]; // by the marks that a particle can have

    internal Particles(BattleContext battle)
    {
        this.battle = battle;
        for (int marks = 0; marks < templates.Length; marks++)
        {
            Entity particle = battle.World.Create(
                new ParticleData(), new SpriteSheetParticleData(), new Translation(), new Rotation(), new NonUniformScale(1),
                new LocalToWorld(), new SpriteUv(), SpriteColor.White, SpritePivot.Center, new SpriteMatrix());
            if ((marks & 1) != 0)
                battle.World.Add<IgnoreZ>(particle);
            if ((marks & 2) != 0)
                battle.World.Add<SyncFlip>(particle);
            if ((marks & 4) != 0)
                battle.World.Add<FollowWithNoRotate>(particle);
            if ((marks & 8) != 0)
                battle.World.Add<Parent>(particle);
            templates[marks] = battle.World.MakeTemplate(particle);
        }
    }

    /// <summary>The template with what all particles have.</summary>
    public EntityTemplate Plain => templates[0];

    /// <summary>How clearly effects are seen, from 0 to 1, as the player likes it.</summary>
    public float Transparency => battle.Services.Settings.Transparency;

    /// <summary>How a particle begins.</summary>
    public SpriteSheetParticleData this[int id] => (uint)id < (uint)battle.Pictures.ParticleStarts.Length
        ? battle.Pictures.ParticleStarts[id]
        : throw new ArgumentOutOfRangeException(nameof(id), id, "There is no particle with this number.");

    /// <summary>Makes a particle at a place of the world; as a child, relative to its parent.</summary>
    public Entity Create(Job j, in ParticleParam particle, Vector2 position, Entity parent = default) =>
        Create(j, Request(particle, position, parent));
    public Entity Create(in ParticleParam particle, Vector2 position, Entity parent = default) =>
        Create(Request(particle, position, parent));

    static CreateParticleEvent Request(in ParticleParam particle, Vector2 position, Entity parent)
    {
        var request = new CreateParticleEvent(particle) { Position = new Vector3(position, 0) };
        if (!parent.IsNull)
            request.Parent = parent;
        return request;
    }

    /// <summary>Shows a sign above somebody, before all who stand around him.</summary>
    public Entity CreateSign(in ParticleParam look, Entity owner, float height, float seconds)
    {
        const float BeforeCrowd = -3; // gems lie lower by themselves
        return Create(new CreateParticleEvent(look) { Parent = owner, Position = new Vector3(0, height, BeforeCrowd), IgnoreZ = true, LifeTime = seconds });
    }

    public Entity Create(Job j, in CreateParticleEvent request)
    {
        Entity particle = j.Spawn(templates[Marks(request)]);
        SpriteSheetParticleData state = State(request);
        j.Set(particle, state);
        j.Set(particle, Place(request));
        j.Set(particle, new NonUniformScale(request.Scale.X, request.Scale.Y));
        j.Set(particle, new SpritePivot { Value = request.UseCustomPivot ? request.Pivot : state.Pivot });
        if (request.FollowWithNoRotate)
            j.Set(particle, Follow(request));
        else if (IsChild(request))
            j.Set(particle, new Parent(request.Parent));
        if (HasSound(state.Id))
            j.Add<ParticleAudioEventInstance>(particle);
        return particle;
    }

    public Entity Create(in CreateParticleEvent request)
    {
        World world = battle.World;
        Entity particle = world.Spawn(templates[Marks(request)]);
        SpriteSheetParticleData state = State(request);
        world.Get<SpriteSheetParticleData>(particle) = state;
        world.Get<Translation>(particle) = Place(request);
        world.Get<NonUniformScale>(particle) = new NonUniformScale(request.Scale.X, request.Scale.Y);
        world.Get<SpritePivot>(particle).Value = request.UseCustomPivot ? request.Pivot : state.Pivot;
        if (request.FollowWithNoRotate)
            world.Get<FollowWithNoRotate>(particle) = Follow(request);
        else if (IsChild(request))
            world.Get<Parent>(particle) = new Parent(request.Parent);
        if (HasSound(state.Id))
            world.Add<ParticleAudioEventInstance>(particle);
        return particle;
    }

    /// <summary>Turns a particle into another one, from its first picture on. Its sound goes on.</summary>
    public void Switch(Job j, Entity particle, int id)
    {
        SpriteSheetParticleData start = this[id];
        j.Set(particle, start);
        j.Set(particle, new SpritePivot { Value = start.Pivot });
    }

    bool HasSound(int id) => battle.Pictures.ParticleSounds[id] != "";

    static bool IsChild(in CreateParticleEvent request) =>
        request is { AsAChild: true, FollowWithNoRotate: false, Parent.IsNull: false };

    static int Marks(in CreateParticleEvent request) => (request.IgnoreZ ? 1 : 0) | (request.SyncFlip ? 2 : 0)
        | (request.FollowWithNoRotate ? 4 : 0) | (IsChild(request) ? 8 : 0);

    SpriteSheetParticleData State(in CreateParticleEvent request)
    {
        SpriteSheetParticleData state = this[request.Id];
        if (request.UseCustomLifeTime)
            state.LifeTime = request.LifeTime;
        if (request.UseCustomInterval)
            state.Interval = request.CustomInterval;
        state.CurrentTime = state.Interval * request.StartFrame;
        return state;
    }

    static Translation Place(in CreateParticleEvent request)
    {
        Vector3 at = request.Position;
        return new Translation(at.X, at.Y, request.IgnoreZ ? at.Z : at.Y * Constant.YRatio);
    }

    static FollowWithNoRotate Follow(in CreateParticleEvent request) =>
        new() { Parent = request.Parent, Offset = request.FollowOffset, TagScale = request.Scale.X };
}
