namespace Vornhald.Battle.Events;

/// <summary>A circle on the ground, or signs along an edge of the view, say where danger comes from.</summary>
sealed class CreateWarningEventDispatcher : BaseEcsEventDispatcher<CreateWarningEvent>
{
    const int Signs = 5;
    const float FromEdge = 0.45f;

    protected override void Invoke(CreateWarningEvent arg)
    {
        if (arg.Strip != Vector2.Zero)
            ShowStrip(arg);
        else if (arg.WarningAreaType == WarningAreaType.Custom)
        {
            var place = new Vector2(arg.Position.X, arg.Position.Y);
            Entity circle = Show(SpriteSheetParticleValue.ExplodeWarningRing, place, 2 * arg.Radius, arg);
            if (arg.Runner.IsNull)
                return;
            Battle.World.Put(circle, new RushMark { Runner = arg.Runner, Goal = place });
            Entity lane = Show(SpriteSheetParticleValue.WarningLane, place, 2 * arg.Radius, arg);
            Battle.World.Put(lane, new RushMark { Runner = arg.Runner, Goal = place, IsLane = true });
            Battle.World.Put(lane, new NonUniformScale(2 * arg.Radius, 0)); // until it lies between the two
        }
        else if (arg.WarningAreaType != WarningAreaType.None)
            ShowEdge(arg);
    }

    void ShowStrip(in CreateWarningEvent arg)
    {
        const float SignSize = 2;
        var from = new Vector2(arg.Position.X, arg.Position.Y);
        Entity strip = Show(SpriteSheetParticleValue.WarningLane, from, 2 * arg.Radius, arg);
        Battle.World.Put(strip, new Rotation { Angle = arg.Strip.Angle() });
        Battle.World.Put(strip, new NonUniformScale(2 * arg.Radius, arg.Strip.Length()));
        Show(SpriteSheetParticleValue.MonsterWarning, from + arg.Strip / 2, SignSize, arg);
    }

    void ShowEdge(in CreateWarningEvent arg)
    {
        var view = Battle.Services.CameraControl.View;
        var edge = arg.WarningAreaType switch
        {
            WarningAreaType.Top => Vector2.UnitY,
            WarningAreaType.Bottom => -Vector2.UnitY,
            WarningAreaType.Left => -Vector2.UnitX,
            _ => Vector2.UnitX,
        };
        for (int i = 0; i < Signs; i++)
        {
            var along = edge.Left() * ((i + 0.5f) / Signs - 0.5f);
            var place = Battle.Services.CenterControlComponent.Position + (edge * FromEdge + along) * view;
            Show(SpriteSheetParticleValue.MonsterWarning, place, 2, arg);
        }
    }

    Entity Show(SpriteSheetParticleValue particle, Vector2 place, float size, in CreateWarningEvent arg)
    {
        Entity sign = Battle.Particles.Create(new(particle)
        {
            Position = new(place, 0), Scale = new(size), LifeTime = arg.DestroyTime,
        });
        if (!arg.Skill.IsNull)
            Battle.World.Put(sign, new SkillMark { Skill = arg.Skill });
        return sign;
    }
}
