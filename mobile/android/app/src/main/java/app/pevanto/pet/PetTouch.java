package app.pevanto.pet;

import android.util.DisplayMetrics;
import android.view.MotionEvent;
import android.view.View;
import android.view.ViewConfiguration;
import android.view.WindowManager;

/** A press, a drag or a long hold on the floating pet. */
final class PetTouch implements View.OnTouchListener {

    interface Pet {
        void pressed();

        void moved(int x, int y);

        void dropped();

        void held();
    }

    private final Pet pet;
    private final WindowManager.LayoutParams place;
    private float fromX;
    private float fromY;
    private int startX;
    private int startY;
    private boolean isDragged;
    private boolean isHeld;
    private final Runnable hold = this::hold;

    PetTouch(Pet pet, WindowManager.LayoutParams place) {
        this.pet = pet;
        this.place = place;
    }

    /** On a phone that was turned, Android shows the pet at the edge and leaves its place as it was. */
    private static int inSight(int place, int room) {
        return Math.max(0, Math.min(place, room));
    }

    private void hold() {
        isHeld = true;
        pet.held();
    }

    @Override
    public boolean onTouch(View view, MotionEvent touch) {
        float x = touch.getRawX() - fromX;
        float y = touch.getRawY() - fromY;
        switch (touch.getActionMasked()) {
            case MotionEvent.ACTION_DOWN:
                fromX = touch.getRawX();
                fromY = touch.getRawY();
                DisplayMetrics screen = view.getResources().getDisplayMetrics();
                startX = inSight(place.x, screen.widthPixels - view.getWidth());
                startY = inSight(place.y, screen.heightPixels - view.getHeight());
                isDragged = false;
                isHeld = false;
                view.postDelayed(hold, ViewConfiguration.getLongPressTimeout());
                break;
            case MotionEvent.ACTION_MOVE:
                int slop = ViewConfiguration.get(view.getContext()).getScaledTouchSlop();
                if (isHeld || (!isDragged && Math.hypot(x, y) < slop)) break;
                isDragged = true;
                view.removeCallbacks(hold);
                pet.moved(startX + Math.round(x), startY + Math.round(y));
                break;
            case MotionEvent.ACTION_UP:
                view.removeCallbacks(hold);
                if (isDragged) pet.dropped();
                else if (!isHeld) pet.pressed();
                break;
            case MotionEvent.ACTION_CANCEL:
                view.removeCallbacks(hold);
                break;
            default:
        }
        return true;
    }
}
