using Quenvar.Lirra.Battle;
using Quenvar.Lirra.Tutorial;

namespace Quenvar.Lirra.Showcase;

/// <summary>A new player who does what the overlay says, by pointer alone or by keys alone, and otherwise finds his way home.</summary>
sealed class Pupil
{
    static readonly Key[] cardKeys = [Key.D1, Key.D2, Key.D3, Key.D4];

    Action? letGo;
    double nextAction;
    Guide? read;

    public bool UsesKeys { get; init; }

    /// <summary>Game time that he takes for each guide.</summary>
    public double ReadingSeconds { get; init; }

    /// <summary>Rounds that are his to fight end at once, in his favour or not; null lets the computer fight them for him.</summary>
    public bool? WinsAtOnce { get; set; }

    /// <summary>Null before the first main menu and during a restart.</summary>
    public static TutorialManager? Tutorial => World.Find<TutorialManager>();

    /// <summary>Null unless the overlay shows something.</summary>
    public static Guide? Guide => Tutorial?.Panel.Guide is { } guide && guide != Guide.Hold ? guide : null;

    static World World => World.Current;

    /// <summary>Call it once in each frame.</summary>
    public void Act()
    {
        var now = World.Clock.UnscaledTime;
        if (Guide is { } shown && !shown.IsSameAs(read))
            nextAction = now + ReadingSeconds;
        if (Guide?.IsSameAs(read) != true)
        {
            letGo?.Invoke();
            letGo = null;
        }
        read = Guide;
        if (now < nextAction || PlayedScreen.TopDialog is not { } top || !PlayedScreen.IsAtRest)
            return;
        nextAction = now + .15;
        if (Guide is { } guide)
            Obey(guide);
        else
            GoOn(top);
    }

    void Obey(Guide guide)
    {
        var input = World.Input;
        if (Tutorial!.Panel.Wanted is { } button)
        {
            if (UsesKeys)
                input.Tap(Key.Enter);
            else
                PlayedScreen.Tap(target => target == button);
        }
        else if (guide.Targets is [BattleCardHolder card])
        {
            if (UsesKeys)
            {
                var hand = ((BattleDialog)PlayedScreen.TopDialog!).PlayerCardPanel.CardHolders;
                input.Tap(cardKeys[hand.Index().First(one => one.Item == card).Index]);
            }
            else
                PlayedScreen.Tap(target => target == card);
        }
        else if (guide.Targets is [MovementButton walk] && letGo == null)
        {
            var pixel = World.Screen.ToPixels(walk.Rect.Center);
            if (UsesKeys)
                input.KeyDown(walk.Key);
            else
                input.Press(pixel);
            letGo = UsesKeys ? () => input.KeyUp(walk.Key) : () => input.Release(pixel);
        }
    }

    void GoOn(BaseDialog top)
    {
        switch (top)
        {
            case BattleDialog hud when BattleLoop.Instance is { IsPlaying: true, Gameplay: var fight }:
                Fight(fight, isFree: fight.IsRoundActive && hud.PlayerCardPanel.IsAllowed == null);
                break;
            case CharacterSelectionDialog creation:
                Create(creation);
                break;
            case StorytellingDialog:
                World.FindButton("nextButton")?.Click();
                break;
            // The offer of a lower quality on a slow machine.
            case CommonModalDialog offer when World.Quality != QualityLevel.Low:
                offer.YesButton.Click();
                break;
            case BattleResultDialog:
                World.FindButton("resultNextButton")?.Click();
                break;
            case CutscenesPlayerDialog or SkipDialog:
            case not MainMenuDialog when Tutorial is { ActiveSet: null }:
                World.Input.Tap(Key.Escape);
                break;
        }
    }

    /// <param name="isFree">The round runs, and no lesson holds the controls.</param>
    void Fight(MainGameplayManager fight, bool isFree)
    {
        if (WinsAtOnce is not { } wins)
            fight.MyController.EnableAI(isFree, AIDifficulty.Impossible.Value, seed: 1);
        else if (isFree)
            fight.OnRoundEnd(wins ? fight.EnemyController : fight.MyController);
    }

    static void Create(CharacterSelectionDialog creation)
    {
        if (World.Input.Focused is TextField { Text: "" })
            World.Input.Type("Edda Pike");
        World.FindButton(creation.CurrentState switch
        {
            DisplayState.UnSelect => "femaleButton",
            DisplayState.UnSelectedWeapon => "swordAndShieldToggle",
            _ => "actionButton",
        })?.Click();
    }
}
