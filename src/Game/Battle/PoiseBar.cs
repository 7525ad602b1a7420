using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Effects;
using Quenvar.Numerics;

namespace Quenvar.Lirra.BattleUI;

/// <summary>
/// A fighter's poise, which is lost by hits: a point for each unit, the seconds until it has recovered, and a text while it is
/// broken.
/// </summary>
sealed class PoiseBar(LayoutGroup row, Panel glowImage, Label caption, Label fullText, Label poiseText, Label breakText)
{
    const float ShakeDuration = 2, ShakeWidth = 7, Trembling = .2f, BreakTextDuration = 1, FadeDuration = .5f;

    readonly List<Panel> points = [];
    readonly GlowUI glow = new(glowImage);
    PlayerBattleController body = null!;
    string side = "";
    float time;
    bool isBroken, isCounting;

    public void Init(PlayerController player)
    {
        body = player.BattleController;
        side = player.IsMyController ? "Player" : "Opponent";
        var count = (int)MathF.Ceiling((float)body.MaxPoise);
        while (points.Count < count)
        {
            var point = row.Object.Create($"Point{points.Count}").Add<Panel>();
            point.Style = "poise";
            point.BlocksPointer = false;
            // The outermost point goes last, as in the health bar above it.
            if (!player.IsMyController)
                point.Object.SetFirst();
            points.Add(point);
        }
        foreach (var (i, point) in points.Index())
            point.Visible = i < count;
        isBroken = isCounting = false;
        time = ShakeDuration;
        Show();
    }

    public void Change(FP poise, BattleTransactionSource source)
    {
        isCounting = source == BattleTransactionSource.Battle;
        isBroken = isCounting && body.IsPoiseRecovering;
        time = isCounting ? 0 : ShakeDuration;
        InterfaceSounds.Play(side + (isBroken ? "PoiseBreak" : isCounting ? "PoiseDecrease" : "PoiseRecovered"));
        if (!isBroken)
            glow.FadeInAndOut(Color.White, startTime: .02f, totalGlowDuration: .6f, fadeIn: .1f, fadeOut: .5f, transparency: .9f);
        Show();
    }

    void Show()
    {
        var poise = (float)body.CurrentPoise;
        foreach (var (i, point) in points.Index())
            point.State = isBroken ? ControlState.Disabled : i < poise ? ControlState.Selected : ControlState.Normal;
        fullText.Visible = body.CurrentPoise >= body.MaxPoise;
        poiseText.Visible = isCounting;
        caption.Visible = fullText.Visible || isCounting;
        caption.Alpha = 1;
        poiseText.Color = isBroken ? World.Current.Screen.Painter.FindColor("fireLight") : null;
        breakText.Visible = isBroken;
    }

    public void Update(float seconds)
    {
        time += seconds;
        glow.Update(seconds);
        glowImage.Rect.Width = row.Rect.Width;
        // Broken poise keeps trembling.
        var strength = Math.Max(isBroken ? Trembling : 0, 1 - time / ShakeDuration);
        row.Rect.Shift = new(MathF.Sin(time * 70) * ShakeWidth * strength, 0);
        if (!isCounting)
            return;
        var left = isBroken ? body.GetPoiseBreakElapsedTime() : body.GetLastHitElapsedTime();
        // First the word, then the seconds in its place.
        var faded = isBroken ? Math.Clamp((time - BreakTextDuration) / FadeDuration, 0, 1) : 1;
        breakText.Alpha = 1 - faded;
        caption.Alpha = poiseText.Alpha = faded;
        poiseText.Text = left.Raw > 0 ? ((float)left).ToString("0.0", CurrencyFormat.Culture) : "";
    }
}
