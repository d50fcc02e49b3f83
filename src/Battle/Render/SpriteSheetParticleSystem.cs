namespace Vornhald.Battle.Render;

/// <summary>
/// Plays particles, lets the next in their sequence follow, keeps them beside whom they follow, and ends them.
/// </summary>
[None<Destroy>]
sealed class SpriteSheetParticleSystem : BattleSystem
{
    const float Endless = -1, OutOfView = 1e9f;
    /// <summary>The hero's shots are a little dimmer than himself, danger and loot.</summary>
    static readonly Vector3 own = new(0.86f, 0.84f, 0.78f);

    readonly List<(Entity Particle, SoundInstance Sound)> playing = [];
    readonly List<Entity> silent = [];
    Query withSound = null!;
    SpriteData pictures = null!;
    float dt;

    protected override void OnCreate()
    {
        pictures = Battle.Pictures;
        withSound = World.Query<ParticleAudioEventInstance>(typeof(Destroy));
    }

    protected override bool Begin()
    {
        dt = Clock.Delta;
        return true;
    }

    protected override void Update()
    {
        base.Update();
        PlaySounds();
    }

    void Play(ref SpriteSheetParticleData particle, ref SpriteUv sprite, ref SpriteColor color)
    {
        particle.CurrentTime += dt * particle.PlaySpeed;
        if (particle.MaxFrame == 0)
            return;
        int frame = particle.Interval > 0 ? (int)(particle.CurrentTime / particle.Interval) : 0;
        if (particle.Loop)
            frame %= particle.MaxFrame;
        particle.CurrentFrame = Math.Clamp(frame, 0, particle.MaxFrame - 1);

        ParticleFrame shown = pictures.ParticleFrame(particle.Id, particle.CurrentFrame);
        (sprite.Value, sprite.Part) = (shown.Picture.Uvs, shown.Picture.Part);
        sprite.SpriteQuadScale = shown.Picture.Scale;
        sprite.LayerOrder = particle.LayerOrder;
        Vector3 light = particle.DisableTransparency ? Vector3.One : own;
        float strength = particle.DisableTransparency ? 1 : Particles.Transparency; // whatever else makes it fade
        color.Value = new Vector4(color.Value.AsVector3() * shown.Color.AsVector3() * light, color.Value.W * shown.Color.W * strength);
    }

    void Follow(Job j, ref SpriteSheetParticleData particle, ref SpritePivot pivot, ref NonUniformScale scale,
        ref Buf<ParticleSequence> sequence)
    {
        if (sequence.Count == 0)
        {
            j.Remove<Buf<ParticleSequence>>(j.Self);
            return;
        }
        if (particle.LifeTime == Endless || particle.CurrentTime <= particle.LifeTime)
            return;
        var next = new CreateParticleEvent(sequence[0].ParticleParam);
        particle = Particles[next.Id];
        if (next.UseCustomLifeTime)
            particle.LifeTime = next.LifeTime;
        pivot.Value = particle.Pivot;
        if (next.ScaleEnable)
            scale = new NonUniformScale(next.Scale.X, next.Scale.Y);
        Mark<SyncFlip>(j, next.SyncFlip);
        Mark<IgnoreZ>(j, next.IgnoreZ);
        Mark<FollowWithNoRotate>(j, next.FollowWithNoRotate);
        if (pictures.ParticleSounds[next.Id] == "")
            j.Remove<ParticleAudioEventInstance>(j.Self);
        else
            j.Put(j.Self, new ParticleAudioEventInstance()); // begins anew
        sequence.RemoveAt(0);
    }

    static void Mark<T>(Job j, bool wanted) where T : struct
    {
        if (wanted == j.Has<T>(j.Self))
            return;
        if (wanted)
            j.Add<T>(j.Self);
        else
            j.Remove<T>(j.Self);
    }

    [None<Buf<ParticleSequence>>]
    void End(Job j, in SpriteSheetParticleData particle)
    {
        if (particle.LifeTime != Endless && particle.LifeTime < particle.CurrentTime)
            j.Add<Destroy>(j.Self);
    }

    /// <summary>Children go with their parent, and aren't seen any more in this tick.</summary>
    void EndWithParent(Job j, ref Translation place, in SpriteSheetParticleData particle, in Parent parent)
    {
        if (j.Exists(parent.Value) && !j.Has<Destroy>(parent.Value))
            return;
        place.Y = OutOfView;
        j.Add<Destroy>(j.Self);
    }

    void Appear(Job j, in Buf<AppearanceParticle> wanted, in LocalToWorld place)
    {
        Entity owner = j.TryGet(j.Self, out Parent parent) ? parent.Value : j.Self;
        foreach (ref readonly AppearanceParticle one in wanted.Span)
        {
            var request = new CreateParticleEvent(one.ParticleParam) { Position = new Vector3(place.Position, place.Z) };
            request.Parent = owner;
            if (one.FollowWithNoRotate)
            {
                request.FollowWithNoRotate = true;
                request.FollowOffset = one.ParticleParam.Offset.Value;
            }
            else if (request.AsAChild)
            {
                request.Position = Vector3.Zero;
            }
            Particles.Create(j, request);
        }
        j.Remove<Buf<AppearanceParticle>>(j.Self);
    }

    [None<Dead>]
    void StayBeside(Job j, ref Translation place, ref NonUniformScale scale, in FollowWithNoRotate follow)
    {
        if (j.Has<Destroy>(follow.Parent) || !j.TryGet(follow.Parent, out LocalToWorld target))
        {
            j.Add<Destroy>(j.Self);
            return;
        }
        place = new Translation(target.Position + follow.Offset.AsVector2(), target.Z + follow.Offset.Z);
        scale = new NonUniformScale(follow.TagScale);
    }

    /// <summary>
    /// Begins the sounds of new particles, and ends those whose particle has gone, whoever removed it.
    /// </summary>
    void PlaySounds()
    {
        silent.Clear();
        withSound.Collect(silent);
        foreach (Entity particle in silent)
        {
            ref ParticleAudioEventInstance sound = ref World.Get<ParticleAudioEventInstance>(particle);
            if (sound.Value != null)
                continue;
            int id = World.Get<SpriteSheetParticleData>(particle).Id;
            // It may be too new to have a place in the world.
            Vector2 place = World.TryGet(particle, out Parent parent) && World.TryGet(parent.Value, out LocalToWorld owner)
                ? owner.Position : World.Get<Translation>(particle).XY;
            sound.Value = Services.StartEvent(pictures.ParticleSounds[id], place);
            playing.Add((particle, sound.Value));
        }
        for (int i = playing.Count - 1; i >= 0; i--)
        {
            (Entity particle, SoundInstance sound) = playing[i];
            bool goesOn = World.TryGet(particle, out ParticleAudioEventInstance own) && own.Value == sound
                && !World.Has<Destroy>(particle);
            if (goesOn && sound.IsPlaying)
                continue;
            if (!goesOn)
                sound.Stop();
            playing.RemoveAt(i);
        }
    }

    protected override void OnStop() => PlaySounds();
}
