namespace Quenvar.Lirra.Server;

sealed class CreateTutorialSetAction : GameAction<CreateTutorialSetRequest, NoData>
{
    protected override NoData Answer(CreateTutorialSetRequest request, Account player)
    {
        if (!GameData.TutorialCheckpoints.Any(step => step.Set?.Value == request.Set))
            throw new Refused(ErrorCode.NotFound);
        if (!player.Data.TutorialCheckpoints.Has(request.Set))
            player.Data.TutorialCheckpoints.Put(new PlayerTutorial { Set = TutorialSetType.FromString(request.Set)! });
        return new();
    }
}

sealed class SaveTutorialCheckpointAction : GameAction<SaveTutorialCheckpointRequest, RewardResponseData>
{
    protected override RewardResponseData Answer(SaveTutorialCheckpointRequest request, Account player)
    {
        if (player.Data.TutorialCheckpoints.Find(request.Set) is not { } lesson
            || !GameData.TutorialCheckpoints.Any(step => step.Set?.Value == request.Set && step.Checkpoint?.Value == request.Checkpoint))
            throw new Refused(ErrorCode.NotFound);
        if (lesson.FinishedCheckpoints.TryAdd(request.Checkpoint, true))
            Report(player, new TutorialCheckpointSaved(request.Checkpoint));
        return new() { User = player.Data.User };
    }
}
