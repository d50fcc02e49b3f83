namespace Vornhald.UI;

/// <summary>The hero on his own feet between two nights, in the mood that his drinks have left him in.</summary>
public sealed class CharacterControl : UIGroupBase
{
    /// <summary>How far a speed of 1 carries him in a second, and the speed at which his steps look right.</summary>
    const float Stride = 104, UsualSpeed = 5;
    const float BubbleSeconds = 2.4f, BubbleRise = 130;
    /// <summary>How high he is held.</summary>
    const float Lift = 50;

    Figure m_HeroFigure;
    Image m_ArmImage;
    RectTransform m_DrinkRectTransform;
    [At("Drink/Bubble_{0}")] Image[] m_Bubbles;

    public float MoveSpeed { get; private set; } = UsualSpeed;
    /// <summary>How far the rooms reach that are open.</summary>
    public (float West, float East) Room { get; set; } = (HallFloor.West, HallFloor.East);
    public Vector2 Place { get => Transform.AnchoredPosition; set => Transform.AnchoredPosition = value; }

    public override void OnInit()
    {
        base.OnInit();
        RegisterUIMessageReceiver(TavernNews.DrinksChanged, PossessBartend);
        PossessBartend();
    }

    public void Show(HeroConfig? hero, AssetRef figure)
    {
        m_HeroFigure.Show(figure);
        if (hero != null)
            MoveSpeed = hero.SpeedInBar > 0 ? hero.SpeedInBar : hero.Speed + 1;
    }

    /// <summary>Whoever had a drink can be told by it.</summary>
    void PossessBartend() => m_DrinkRectTransform.Object.Active = Bartender.Held.Count > 0;

    /// <summary>Whether the hero is in the grip of whoever sees him out.</summary>
    public bool IsHeld { get; private set; }
    /// <summary>Still held, but not for long.</summary>
    public bool IsPutDown { get; private set; }

    /// <summary>An arm comes up from below and takes him by the waist.</summary>
    public async Task Catch()
    {
        IsHeld = true;
        Sounds.Play("event:/UI/Effect/TentacleCatch");
        m_HeroFigure.Loop("walk", 0.3f); // he doesn't like it
        m_ArmImage.Object.Active = true;
        m_ArmImage.Rect.Zoom(0.2f, 0).Forget();
        await m_ArmImage.Rect.Zoom(1, 0.22f, Ease.BackOut);
        await m_HeroFigure.Rect.Move(new Vector2(0, Lift), 0.12f);
    }

    /// <summary>Puts the hero down again, since he has changed his mind.</summary>
    public async Task PutDown()
    {
        if (!IsHeld || IsPutDown)
            return;
        IsPutDown = true;
        Sounds.Play("event:/UI/Effect/TentacleRelease");
        await m_HeroFigure.Rect.Move(Vector2.Zero, 0.15f, Ease.In);
        IsHeld = IsPutDown = false;
        await m_ArmImage.Rect.Zoom(0.1f, 0.2f, Ease.In);
        m_ArmImage.Object.Active = IsHeld;
    }

    /// <summary>Down to where the night is.</summary>
    public async Task DragIn()
    {
        if (!IsHeld)
            return;
        Sounds.Play("event:/UI/Effect/TentacleDrag");
        m_HeroFigure.Rect.Move(m_ArmImage.Rect.AnchoredPosition, 0.3f, Ease.In).Forget();
        m_HeroFigure.Rect.Zoom(0.1f, 0.3f, Ease.In).Forget();
        await m_ArmImage.Rect.Zoom(0.1f, 0.3f, Ease.In);
        (m_ArmImage.Object.Active, m_HeroFigure.Object.Active) = (false, false);
    }

    /// <summary>The pace that takes him just so far within this frame.</summary>
    public float PaceFor(float way) => way / (MoveSpeed * Stride * Time.Delta);

    /// <summary>One step in a direction, or a rest. Up and down he goes on looking where he looked.</summary>
    /// <param name="isTaken">Where somebody or something stands. He goes round it, unless he is in the middle of it.</param>
    public void Walk(Vector2 direction, Func<Vector2, bool>? isTaken = null)
    {
        if (IsHeld)
            return;
        if (direction == Vector2.Zero)
        {
            m_HeroFigure.Loop("idle", 1.4f);
            return;
        }
        Vector2 step = direction * (MoveSpeed * Stride * Time.Delta);
        Vector2 To(float x, float y) => HallFloor.Step(Place, Place + new Vector2(x, y), Room.West, Room.East);
        Vector2 next = To(step.X, step.Y);
        if (isTaken != null && !isTaken(Place) && isTaken(next))
            next = To(step.X, 0) is var aside && !isTaken(aside) ? aside : To(0, step.Y) is var along && !isTaken(along) ? along : Place;
        Place = next;
        m_HeroFigure.Loop("walk", 0.56f * UsualSpeed / MoveSpeed);
        m_HeroFigure.Flip = direction.X < -0.1f || m_HeroFigure.Flip && direction.X < 0.1f;
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (!m_DrinkRectTransform.Object.Active)
            return;
        for (int i = 0; i < m_Bubbles.Length; i++)
        {
            float age = (float)(Time.Now / BubbleSeconds + i / (float)m_Bubbles.Length) % 1;
            m_Bubbles[i].Rect.AnchoredPosition = new Vector2(18 * MathF.Sin(7 * age + 2 * i), BubbleRise * age);
            m_Bubbles[i].Alpha = MathF.Sin(MathF.PI * age);
        }
    }
}
